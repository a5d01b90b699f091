import { expect, it } from 'vitest'
import { getPlace } from './InterruptionBox'

const at = (moment: string) => new Date(moment).getTime()

it.each([
  ['into the pale hours below the day', '2027-03-10', '2027-03-10T14:00', '2027-03-11T10:00', 840, 1200],
  ['when the clocks go forward', '2027-03-28', '2027-03-28T10:00', '2027-03-28T12:00', 600, 120],
  ['when an hour comes twice', '2027-10-31', '2027-10-31T00:00', '2027-10-31T12:00', 0, 720],
])('an absence is placed by the clock: %s', (_, day, start, end, top, height) => {
  expect(getPlace({ dayStart: at(`${day}T00:00`), start: at(start), end: at(end) })).toEqual({ top, height })
})
