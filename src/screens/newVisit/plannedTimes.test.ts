import { afterEach, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { getFirstTimes, moveEnd, moveStart, type PlannedTimes } from './plannedTimes'

afterEach(() => setClock())

const at = (day: number, hours: number, minutes = 0) => new Date(2027, 2, day, hours, minutes).getTime()
const clock = (hours: number, minutes = 0) => (hours * 60 + minutes) * 60_000
const range = (start: number, end: number): PlannedTimes => ({ plannedStartTime: start, plannedEndTime: end })

test.each([
  [undefined, at(4, 10, 5), at(4, 10, 35)],
  [at(4, 0), at(4, 10, 5), at(4, 10, 35)],
  [at(6, 0), at(6, 10, 5), at(6, 10, 35)],
])('a visit planned on the day %s begins at the current time of day', (day, start, end) => {
  const now = at(4, 10, 1)
  setClock({ now: () => now, setTimeout: () => 0, clearTimeout: () => undefined })
  expect(getFirstTimes(day)).toEqual(range(start, end))
})

const visit = range(at(4, 10), at(4, 11))

test.each([
  ['earlier: the end stays', moveStart(visit, at(4, 0), clock(9)), at(4, 9), at(4, 11)],
  ['after the end', moveStart(visit, at(4, 0), clock(12)), at(4, 12), at(4, 12, 30)],
  ['between the steps', moveStart(visit, at(4, 0), clock(9, 58)), at(4, 10), at(4, 11)],
  ['the day after', moveStart(visit, at(5, 0), clock(10)), at(5, 10), at(5, 10, 30)],
  ['some days before', moveStart(visit, at(1, 0), clock(10)), at(1, 10), at(1, 11)],
])('the start moves: %s', (_case, moved, start, end) => {
  expect(moved).toEqual(range(start, end))
})

test.each([
  [clock(10, 45), at(4, 10, 45)],
  [clock(10), at(4, 10)],
  [clock(1), at(5, 1)],
  [clock(23, 58), at(5, 0)],
])('the end is the next moment at which the clock shows the typed time', (time, end) => {
  expect(moveEnd(visit, time)).toEqual(range(at(4, 10), end))
})
