import { expect, test } from 'vitest'
import { readDose } from './readDose'

test.each([
  ['0,5', 0.5],
  ['0.5', 0.5],
  [' 1 ', 1],
  [',25', 0.25],
  ['1.75', 1.75],
  ['0', null],
  ['', null],
  ['0.1', undefined],
  ['0.4', undefined],
  ['-1', undefined],
  ['1/2', undefined],
  ['1 000', undefined],
  ['one', undefined],
  ['5000', undefined],
])('"%s" is a dose of %s', (typed, dose) => expect(readDose(typed)).toBe(dose))
