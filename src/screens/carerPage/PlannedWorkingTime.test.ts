import { expect, it } from 'vitest'
import { getHoursWithin } from './PlannedWorkingTime'

const at = (day: number, hours = 0, minutes = 0) => new Date(2027, 2, day, hours, minutes).getTime()

it.each([
  ['a day of a longer absence', at(26), at(29), ''],
  ['the last day of an illness', at(26), at(27, 23, 59), ''],
  ['an afternoon', at(27, 12), at(28), '12:00–00:00'],
])('names the hours of an absence only if it is shorter than the day: %s', (_, startTime, endTime, hours) => {
  expect(getHoursWithin({ startTime, endTime }, at(27), at(28))).toBe(hours)
})
