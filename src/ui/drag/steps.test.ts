import { expect, test } from 'vitest'
import { getScrollSpeed, toStep } from './steps'

test.each<[string, number, number?, [number, number]?, number?]>([
  ['to the nearest quarter', 22, 15, undefined, 15],
  ['more than half a step rounds up', 23, 15, undefined, 30],
  ['any distance without steps', 22.5, undefined, undefined, 22.5],
  ['the last whole step before the limit', 200, 15, [-40, 100], 90],
  ['the same upwards', -200, 15, [-40, 100], -30],
  ['a limit without steps', 200, undefined, [-40, 100], 100],
])('%s', (_what, distance, step, limits, result) => {
  expect(toStep(distance, step, limits)).toBe(result)
})

test.each([
  ['in the middle nothing scrolls', 500, 0],
  ['just before the edge', 948, 0],
  ['half way in', 972, 600],
  ['beyond the end at full speed', 2000, 1200],
  ['before the start back at full speed', 50, -1200],
  ['half way into the start', 124, -600],
])('%s', (_what, at, speed) => {
  // With names that stay in place on the left, the scrolling part begins at 100.
  expect(getScrollSpeed(at, 100, 996)).toBeCloseTo(speed)
})
