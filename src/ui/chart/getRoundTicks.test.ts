import { expect, it } from 'vitest'
import { getRoundTicks } from './getRoundTicks'

it.each([
  ['blood pressure', 58.1, 211.9, false, [60, 80, 100, 120, 140, 160, 180, 200]],
  ['weight', 0.7, 2.6, false, [1, 1.5, 2, 2.5]],
  ['tenths', 0.05, 0.62, false, [0.1, 0.2, 0.3, 0.4, 0.5, 0.6]],
  ['whole values close together', 0.7, 2.6, true, [1, 2]],
  ['below zero', -13, 26, false, [-10, -5, 0, 5, 10, 15, 20, 25]],
])('the lines of a chart stand at round values: %s', (_, from, to, wholeValues, ticks) => {
  expect(getRoundTicks(from, to, wholeValues)).toEqual(ticks)
})
