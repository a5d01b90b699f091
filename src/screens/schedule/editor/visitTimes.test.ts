import { expect, it } from 'vitest'
import { atClock, getShortDateAndTimeAsString } from '../../../common/dates'
import {
  flexibleMinutes,
  theirRange,
  withDay,
  withEnd,
  withFlexibleStart,
  withPlannedStart,
  withStart,
  type VisitTimes,
} from './visitTimes'

const at = (text: string, day = 2) => new Date(`2026-06-0${day}T${text}:00`).getTime()
const inWords = (times: VisitTimes) =>
  [times.slotStartTime, times.slotEndTime, times.plannedStartTime, times.plannedEndTime]
    .map((time) => getShortDateAndTimeAsString(time, '-').replace('.06', ''))
    .join(' ')

const free = { plannedStartTime: null, plannedEndTime: null }
/** 10:00 to 11:00 or up to half an hour later. */
const visit: VisitTimes = { slotStartTime: at('10:00'), slotEndTime: at('11:30'), duration: 60, ...free }
const given = { ...visit, plannedStartTime: at('10:15'), plannedEndTime: at('11:15') }
const night = { slotStartTime: at('22:00'), slotEndTime: at('02:00', 3), duration: 60 }

it.each<[string, VisitTimes, string, number]>([
  ['a later start moves the end', withStart(visit, '11:00'), '11:00 02 12:30 02 - -', 60],
  [
    'a carer still inside the window stays',
    withStart(given, '10:10'),
    '10:10 02 11:40 02 10:15 02 11:15 02',
    60,
  ],
  ['a carer outside it moves too', withStart(given, '14:00'), '14:00 02 15:30 02 14:15 02 15:15 02', 60],
  ['an end on the next day', withEnd(withStart(visit, '22:00'), '01:00'), '22:00 02 01:30 03 - -', 180],
  ['a longer visit of a carer', withEnd(given, '11:30'), '10:00 02 12:00 02 10:15 02 11:45 02', 90],
  ['no flexible start', withFlexibleStart(visit, 0), '10:00 02 11:00 02 - -', 60],
  [
    'a carer for whom the start is no longer flexible enough',
    withFlexibleStart(given, 10),
    '10:00 02 11:10 02 10:10 02 11:10 02',
    60,
  ],
  ['another day', withDay(given, at('00:00', 5)), '10:00 05 11:30 05 10:15 05 11:15 05', 60],
  ['the carer comes later', withPlannedStart(given, '10:30'), '10:00 02 11:30 02 10:30 02 11:30 02', 60],
  [
    'the carer comes after midnight, later than a short window',
    withPlannedStart({ ...night, slotEndTime: at('23:30'), ...free }, '00:15'),
    '22:00 02 23:30 02 00:15 03 01:15 03',
    60,
  ],
  [
    'the carer comes before midnight, earlier than the window',
    withPlannedStart({ ...night, slotStartTime: at('00:15', 3), ...free }, '23:30'),
    '00:15 03 02:00 03 23:30 02 00:30 03',
    60,
  ],
  [
    'the carer comes after midnight',
    withPlannedStart({ ...night, ...free }, '00:30'),
    '22:00 02 02:00 03 00:30 03 01:30 03',
    60,
  ],
])('%s', (_case, times, expected, duration) => {
  expect(inWords(times)).toBe(expected)
  expect(times.duration).toBe(duration)
})

it('keeps the clock time at which a night ends when it moves to the night in which the clocks change', () => {
  const [start, end] = ['2026-10-20T22:00', '2026-10-21T06:00'].map((text) => new Date(text).getTime())
  const moved = withDay(
    { slotStartTime: start!, slotEndTime: end!, duration: 480, ...free },
    new Date(2026, 9, 24).getTime(),
  )
  expect([new Date(moved.slotEndTime), moved.duration]).toEqual([new Date(2026, 9, 25, 6), 540])
})

it.each(['2026-03-29', '2026-10-25'])('keeps the duration of a short visit moved to 03:30 on %s', (day) => {
  const [start, end] = ['2026-10-20T03:30', '2026-10-20T04:15'].map((text) => new Date(text).getTime())
  const times = { slotStartTime: start!, slotEndTime: end!, duration: 45, ...free }
  expect(withDay(times, new Date(`${day}T00:00`).getTime()).duration).toBe(45)
})

it("shows a colleague's time with its date when that is another day", () => {
  expect([theirRange(given, visit), theirRange(withDay(given, at('00:00', 5)), visit)]).toEqual([
    '10:15 - 11:15',
    '5 Jun 2026 10:15 - 11:15',
  ])
})

it('says how many minutes late the start may be, even if the number is negative', () => {
  expect([flexibleMinutes(visit), flexibleMinutes({ ...visit, slotEndTime: at('10:45') })]).toEqual([30, -15])
})

it('finds a clock time on the days on which the clocks change', () => {
  for (const day of ['2026-03-29', '2026-10-25']) {
    const noon = new Date(`${day}T12:00:00`).getTime()
    expect(new Date(atClock(noon, '10:00'))).toEqual(new Date(`${day}T10:00:00`))
  }
})
