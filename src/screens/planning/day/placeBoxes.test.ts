import { expect, test } from 'vitest'
import { clipToDay } from './placeBoxes'

test.each([
  ['within the day', [8, 1], [8, 1]],
  ['a sleep-in of the night before', [-2, 9], [0, 7]],
  ['one that ends the next morning', [22, 9], [22, 2]],
  ['an unfilled one whose window reaches in', [-2, 1], [0, 1]],
])('clips a box to the day: %s', (_what, [start, length], [from, shown]) => {
  expect(clipToDay({ start: start!, length: length! })).toEqual({ start: from, length: shown })
})
