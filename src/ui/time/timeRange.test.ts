import { afterEach, beforeAll, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { getDateStart } from '../../common/dates'
import {
  getActualEndTimeFromNow,
  getActualStartTimeFromNow,
  isLengthUnusual,
  keepEndAfter,
  placeEnd,
  placeStart,
} from './timeRange'

// The clocks go back from 04:00 to 03:00 on 27 October 2024, and forward on 31 March.
beforeAll(() => void (process.env.TZ = 'Europe/Helsinki'))
afterEach(() => setClock())

const instant = (text: string) => new Date(text.replace(' ', 'T')).getTime()
/** Milliseconds since midnight, as the keypad returns them. */
const typed = (time: string) =>
  instant(`2024-03-05 ${time}`) - getDateStart(instant('2024-03-05 12:00')).getTime()
const show = (time: number) => new Date(time).toLocaleString('sv').slice(0, 16)
const setNow = (text: string) =>
  setClock({ now: () => instant(text), setTimeout: () => 0, clearTimeout: () => undefined })

test.each([
  ['2024-03-05 23:30', '00:15', '2024-03-06 00:15'],
  ['2024-03-05 23:30', '11:30', '2024-03-05 11:30'],
  ['2024-03-05 23:30', '11:00', '2024-03-06 11:00'],
  ['2024-03-05 01:00', '22:00', '2024-03-04 22:00'],
  ['2024-03-30 22:00', '06:00', '2024-03-31 06:00'],
])('planned for %s, a start at %s is %s', (planned, time, start) => {
  expect(show(placeStart(typed(time), instant(planned)))).toBe(start)
})

test.each([
  ['2024-03-05 22:00', '06:00', '2024-03-06 06:00'],
  ['2024-03-05 22:00', '22:00', '2024-03-05 22:01'],
  ['2024-03-05 22:00', '21:59', '2024-03-06 21:59'],
  ['2024-03-05 22:00', '00:00', '2024-03-06 00:00'],
  ['2024-03-30 22:00', '07:00', '2024-03-31 07:00'],
])('after a start at %s, an end at %s is %s', (start, time, end) => {
  expect(show(placeEnd(typed(time), instant(start)))).toBe(end)
})

test.each([
  ['2024-03-05 07:00', '2024-03-05 09:00', '2024-03-05 09:00'],
  ['2024-03-05 09:00', '2024-03-05 09:00', '2024-03-06 09:00'],
  ['2024-03-05 10:00', '2024-03-05 09:00', '2024-03-06 09:00'],
  ['2024-03-05 08:00', '2024-03-06 09:00', '2024-03-05 09:00'],
  ['2024-10-26 09:00', '2024-10-26 09:00', '2024-10-27 09:00'],
])('with a new start at %s, the end %s becomes %s', (start, end, kept) => {
  expect(show(keepEndAfter(instant(start), instant(end)))).toBe(kept)
})

test.each([
  ['planned today', '2024-03-05 10:00', '2024-03-05 09:12:30', '2024-03-05 09:13'],
  ['a day late', '2024-03-05 10:00', '2024-03-06 09:00', '2024-03-05 09:00'],
  ['a day early', '2024-03-06 10:00', '2024-03-05 11:00', '2024-03-05 11:00'],
  ['after midnight', '2024-03-05 23:50', '2024-03-06 00:05', '2024-03-06 00:05'],
  ['the clocks went forward', '2024-03-31 10:00', '2024-03-31 10:00', '2024-03-31 10:00'],
  ['a morning visit in the evening', '2024-03-05 08:00', '2024-03-05 20:30', '2024-03-05 20:30'],
  ['a night visit in the morning', '2024-03-05 23:00', '2024-03-05 10:30', '2024-03-05 10:30'],
])('a visit that starts now: %s', (_case, planned, present, start) => {
  setNow(present)
  expect(show(getActualStartTimeFromNow(instant(planned)))).toBe(start)
})

test.each([
  ['the same day', '2024-03-05 09:00', '2024-03-05 09:40', '2024-03-05 09:40'],
  ['within the first minute', '2024-03-05 09:00', '2024-03-05 09:00', '2024-03-05 09:01'],
  ['over midnight', '2024-03-05 22:00', '2024-03-06 06:00', '2024-03-06 06:00'],
  ['days later', '2024-03-05 09:00', '2024-03-08 09:40', '2024-03-05 09:40'],
  ['before the start', '2024-03-05 09:00', '2024-03-05 08:50', '2024-03-06 08:50'],
])('a visit that ends now: %s', (_case, start, present, end) => {
  setNow(present)
  expect(show(getActualEndTimeFromNow(instant(start)))).toBe(end)
})

test('in the hour that comes twice in autumn, a visit starts and ends at the current time', () => {
  const start = '2024-10-27T03:50:00+03:00'
  const end = '2024-10-27T03:10:00+02:00'
  setNow(start)
  expect(getActualStartTimeFromNow(instant('2024-10-27 03:00'))).toBe(instant(start))
  setNow(end)
  expect(getActualStartTimeFromNow(instant('2024-10-27 03:00'))).toBe(instant(end))
  expect(getActualEndTimeFromNow(instant(start))).toBe(instant(end))
  expect(placeEnd(typed('03:10'), instant(start))).toBe(instant(end))
})

test.each([
  [4, true],
  [5, false],
  [89, false],
  [90, true],
])('planned for 30 minutes, a length of %s is unusual: %s', (minutes, isUnusual) => {
  const [plannedStartTime, plannedEndTime] = [0, 30 * 60_000]
  const range = { actualStartTime: null, actualEndTime: null, plannedStartTime, plannedEndTime }
  expect(isLengthUnusual(minutes * 60_000, range)).toBe(isUnusual)
})
