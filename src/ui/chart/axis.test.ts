import { expect, it } from 'vitest'
import { getAxis, getRoundTicks } from './axis'

it.each([
  ['blood pressure', 58.1, 211.9, false, [60, 80, 100, 120, 140, 160, 180, 200]],
  ['weight', 0.7, 2.6, false, [1, 1.5, 2, 2.5]],
  ['tenths', 0.05, 0.62, false, [0.1, 0.2, 0.3, 0.4, 0.5, 0.6]],
  ['whole values close together', 0.7, 2.6, true, [1, 2]],
  ['below zero', -13, 26, false, [-10, -5, 0, 5, 10, 15, 20, 25]],
])('the lines of a chart are at round values: %s', (_, from, to, wholeValues, ticks) => {
  expect(getRoundTicks(from, to, wholeValues)).toEqual(ticks)
})

it.each([
  ['hours', [0, 'auto'], [3, 44], true, [0, 15, 30, 45, 60]],
  ['few of them', [0, 'auto'], [2], true, [0, 1, 2, 3, 4]],
  ['none at all', [0, 'auto'], [0, 0], true, [0, 1, 2, 3, 4]],
  ['temperatures', ['auto', 'auto'], [36.6, 36.8], false, [36.6, 36.65, 36.7, 36.75, 36.8]],
  ['one weight', ['auto', 'auto'], [72.4], false, [70, 71, 72, 73, 74]],
  ['beyond the limits', [50, 90], [95], true, [50, 60, 70, 80, 90]],
] as const)('an axis has room for all values: %s', (_, [from, to], values, wholeValues, ticks) => {
  const axis = getAxis([from, to], values, wholeValues)
  expect(axis.ticks).toEqual(ticks)
  expect(axis.end).toBeGreaterThanOrEqual(Math.max(...values))
})
