import { expect, test } from 'vitest'
import { EMPTYSTRING } from '../../../ui/numpad/Numpad'
import { readNumber } from './readNumber'

test.each([
  ['150', 0, 0, 100, 100],
  ['007', 0, 0, 100, 7],
  ['5', 0, 10, 100, 10],
  ['0', 0, 0, 100, 0],
  ['2.9', 0, 0, 100, 2],
  ['0.5', 2, 0, 100, 0.5],
  ['3.14159', 2, '0', '100', 3.14159],
  ['100.5', 1, 0, '100.2', 100.2],
  ['999', 0, null, null, 999],
  ['.', 1, 5, 100, null],
  [EMPTYSTRING(), 0, 5, 100, null],
])(
  '"%s" with %s decimals, from %s to %s, is recorded as %s',
  (text, decimalAmount, minValue, maxValue, number) => {
    expect(readNumber(text, { decimalAmount, minValue, maxValue })).toBe(number)
  },
)
