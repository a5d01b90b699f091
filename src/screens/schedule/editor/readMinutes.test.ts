import { expect, it } from 'vitest'
import { readMinutes } from './readMinutes'

it.each([
  ['30', 30],
  ['1.5', 1],
  ['1,5', 1],
  ['200', 200],
  ['1:30', 90],
  ['', 0],
  ['12abc', 0],
])('reads "%s" as %i minutes', (typed, minutes) => {
  expect(readMinutes(typed)).toBe(minutes)
})
