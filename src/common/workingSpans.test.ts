import { expect, test } from 'vitest'
import { getWorkshiftCombinedTimes } from './workingSpans'

test.each([
  [
    [
      [8, 16],
      [10, 12],
    ],
    [[8, 16]],
  ],
  [
    [
      [8, 10],
      [10, 12],
    ],
    [[8, 12]],
  ],
  [
    [
      [8, 10],
      [12, 14],
      [9, 13],
    ],
    [[8, 14]],
  ],
  [
    [
      [13, 15],
      [8, 10],
    ],
    [
      [8, 10],
      [13, 15],
    ],
  ],
  [
    [
      [12, 12],
      [14, 13],
    ],
    [],
  ],
])('shifts %j cover %j', (shifts, spans) => {
  const records = shifts.map(([start, end]) => ({ getStartTime: () => start!, getEndTime: () => end! }))
  expect(getWorkshiftCombinedTimes(records).map(({ start, end }) => [start, end])).toEqual(spans)
})
