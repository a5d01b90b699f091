import { expect, it } from 'vitest'
import { readNumber } from './readNumber'

it.each([
  ['75', 0, { number: 75 }],
  ['', 0, { number: null }],
  ['7.5', 0, 'Enter a whole number'],
  ['1:30', 0, 'Enter a whole number'],
  ['7.5', 1, { number: 7.5 }],
  ['7,5', 1, { number: 7.5 }],
  ['1 250,50', 2, { number: 1250.5 }],
  ['1,234', 2, 'Enter 2 decimals at most'],
  ['12 kg', 2, 'Enter a number'],
  ['0', 2, 'Enter a number between [1, 2000]'],
])('reads "%s" with %i decimals as %j', (typed, decimals, answer) => {
  expect(readNumber(typed, { decimals, min: 1, max: 2000 })).toEqual(answer)
})
