import { expect, test } from 'vitest'
import { getDateTimeString } from '../../../common/dates'
import { atMinute, getDayIndex, getPressedMinutes, moveSpan, resizeSpan } from './calendarTime'

const at = (text: string) => new Date(text).getTime()
const clock = ({ start, end }: { start: number; end: number }) =>
  [start, end].map((time) => getDateTimeString(time).slice(0, -3))

test.each([
  ['a press on the 10:00 line', 600, 60, '10:00'],
  ['51 pixels below it', 651, 60, '10:45'],
  ['52 pixels below it', 652, 60, '11:00'],
  ['the pale 2:00 below the day is the next one', 26 * 60, 60, '02:00'],
  ['higher hours of the phone', 10 * 96 + 48, 96, '10:30'],
])('%s', (_what, y, hourHeight, time) => {
  // The clocks change on both days.
  for (const day of ['2026-03-29', '2026-10-25'])
    expect(atMinute(at(`${day}T00:00`), getPressedMinutes(y, hourHeight)).toTimeString()).toContain(
      `${time}:00`,
    )
})

test('a day counts as one, even if the clocks change on it', () => {
  expect(getDayIndex(at('2026-03-23T00:00'), at('2026-03-30T00:00'))).toBe(7)
  expect(getDayIndex(at('2026-10-19T00:00'), at('2026-10-26T23:59'))).toBe(7)
  expect(getDayIndex(at('2026-10-19T00:00'), at('2026-10-18T23:59'))).toBe(-1)
})

test.each([
  [
    'to the next day',
    ['2026-05-04T10:00', '2026-05-04T10:45'],
    1,
    0,
    ['5 May 2026 10:00', '5 May 2026 10:45'],
  ],
  [
    'from an odd time to a full quarter',
    ['2026-05-04T10:05', '2026-05-04T10:45'],
    0,
    15,
    ['4 May 2026 10:15', '4 May 2026 10:55'],
  ],
  [
    'over the change to summer time',
    ['2026-03-28T10:00', '2026-03-28T11:00'],
    1,
    60,
    ['29 Mar 2026 11:00', '29 Mar 2026 12:00'],
  ],
  [
    'a night into the change',
    ['2026-10-23T22:00', '2026-10-24T06:00'],
    1,
    0,
    ['24 Oct 2026 22:00', '25 Oct 2026 06:00'],
  ],
  [
    'into the hour that is skipped',
    ['2026-03-28T03:30', '2026-03-28T04:15'],
    1,
    0,
    ['29 Mar 2026 04:30', '29 Mar 2026 05:15'],
  ],
  [
    'into the hour that comes twice',
    ['2026-10-24T03:30', '2026-10-24T04:15'],
    1,
    0,
    ['25 Oct 2026 03:30', '25 Oct 2026 03:15'],
  ],
  [
    'past midnight',
    ['2026-05-04T23:00', '2026-05-04T23:30'],
    0,
    90,
    ['5 May 2026 00:30', '5 May 2026 01:00'],
  ],
])('moved %s', (_what, [start, end], days, minutes, result) => {
  expect(clock(moveSpan({ start: at(start!), end: at(end!) }, days, minutes))).toEqual(result)
})

test('a resized visit ends at a full quarter of an hour', () => {
  const span = { start: at('2026-03-29T10:00'), end: at('2026-03-29T10:50') }
  expect(clock(resizeSpan(span, 15))).toEqual(['29 Mar 2026 10:00', '29 Mar 2026 11:00'])
})
