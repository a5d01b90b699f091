import { expect, it } from 'vitest'
import { getDayAfter } from '../../../common/dates'
import { TIME_HOUR } from '../../../common/constants'
import { Interruption } from '../../../model/interruption/Interruption'
import { Visit } from '../../../model/visit/Visit'
import { WorkSlot } from '../../../model/work/WorkSlot'
import { findRows, getCells } from './weekRows'

/** The week in which the clocks go forward, on its Sunday. */
const monday = new Date(2026, 2, 23)
const bounds = Array.from({ length: 8 }, (_, day) => getDayAfter(monday, day))
const at = (day: number, hour: number, minute = 0) => new Date(2026, 2, 23 + day, hour, minute).getTime()

const visit = (start: number) =>
  new Visit({ id: 1, plannedStartTime: start, plannedEndTime: start + TIME_HOUR })
const absence = (startTime: number, endTime: number | null) => new Interruption({ startTime, endTime })
const shift = (slotStartTime: number, slotEndTime: number) => new WorkSlot({ slotStartTime, slotEndTime })
const none = { visits: [], absences: [], workSlots: [] }

it.each([
  [
    'a visit over midnight stands where it begins',
    { ...none, visits: [visit(at(5, 23, 30))] },
    'visits',
    [5],
  ],
  ['midnight belongs to the new day', { ...none, visits: [visit(at(6, 0))] }, 'visits', [6]],
  ['the last hour of the short day', { ...none, visits: [visit(at(6, 23, 30))] }, 'visits', [6]],
  ['next Monday is not shown', { ...none, visits: [visit(at(7, 0))] }, 'visits', []],
  ['an open absence goes on', { ...none, absences: [absence(at(4, 12), null)] }, 'absences', [4, 5, 6]],
  [
    'one until midnight ends before it',
    { ...none, absences: [absence(at(-9, 0), at(2, 0))] },
    'absences',
    [0, 1],
  ],
  [
    'a night shift counts for both days',
    { ...none, workSlots: [shift(at(1, 22), at(2, 7))] },
    'shifts',
    [1, 2],
  ],
] as const)('%s', (_case, lane, kind, days) => {
  const isThere = getCells(lane as never, bounds).map((cell) =>
    kind === 'shifts' ? cell.hasWorkShifts : cell[kind].length > 0,
  )
  expect(isThere.flatMap((there, day) => (there ? day : []))).toEqual(days)
})

it.each([
  [0, 50, 0, 2],
  [25, 60, 1, 3],
  [90, 400, 2, 3],
  // The week before had more rows.
  [700, 900, 2, 3],
])('from %i to %i pixels: rows %i up to %i', (from, until, first, last) => {
  const rows = [
    { top: 0, height: 25 },
    { top: 25, height: 30 },
    { top: 55, height: 100 },
  ]
  expect(findRows(rows, from, until)).toEqual({ first, last })
})
