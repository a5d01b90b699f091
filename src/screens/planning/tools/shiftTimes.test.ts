import { expect, it } from 'vitest'
import { placeShift } from './shiftTimes'

const day = new Date(2026, 2, 28)
const at = (date: number, hour: number) => new Date(2026, 2, date, hour).getTime()

it.each([
  ['08:00', '16:00', at(28, 8), at(28, 16)],
  // The clocks go forward that night.
  ['22:00', '06:00', at(28, 22), at(29, 6)],
  ['08:00', '00:00', at(28, 8), at(29, 0)],
  ['00:00', '08:00', at(28, 0), at(28, 8)],
])('a shift from %s to %s', (start, end, slotStartTime, slotEndTime) => {
  expect(placeShift(day, start, end)).toEqual({ slotStartTime, slotEndTime })
})
