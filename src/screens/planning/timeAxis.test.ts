import { expect, test } from 'vitest'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import {
  getAxisTimeString,
  getBox,
  getDraggedMinutes,
  getHoursOnAxis,
  getScrollByButton,
  getSnapTarget,
  getTimeOnAxis,
} from './timeAxis'

const at = (month: number, day: number, hour: number, minute = 0) =>
  new Date(2027, month - 1, day, hour, minute).getTime()

test.each([
  ['an ordinary day', 3, 10],
  ['the clocks go forward at 03:00', 3, 28],
  ['the clocks go back at 04:00', 10, 31],
])('10:00 is at 10, and a drop there means 10:00: %s', (_, month, day) => {
  const midnight = at(month, day, 0)
  expect(getHoursOnAxis(midnight, at(month, day, 10))).toBe(10)
  expect(getTimeOnAxis(midnight, 600).getTime()).toBe(at(month, day, 10))
  expect(getHoursOnAxis(midnight, at(month, day, -2))).toBe(-2)
})

test.each([
  ['almost on the grid', 7.25, 27, 5, '07:30'],
  ['nearer to the next line', 7.25, 30, 5, '07:35'],
  ['on a coarse grid', 4, 12, 15, '04:00'],
  ['not at all, off the grid', 7.05, 0, 15, '07:03'],
  ['past midnight', 23, 500, 5, '23:55'],
  ['before midnight', 1, -500, 5, '00:00'],
  ['a little, where the evening before it begins', -2, 5, 5, '22:05'],
  ['to the left, where the evening before it begins', -2, -50, 5, '22:00'],
])('a box that is dragged %s', (_, start, movedBy, resolution, time) => {
  expect(getAxisTimeString(getDraggedMinutes({ start, movedBy, hourWidth: 100, resolution }))).toBe(time)
})

test.each([
  ['left from 01:30', 150, -1, 0],
  ['right from 01:30', 150, 1, 400],
  ['right near the end', 2250, 1, 2400],
] as const)('the scroll button %s', (_, left, direction, target) => {
  expect(getScrollByButton(left, 100, direction)).toBe(target)
})

test.each([
  ['almost at the left edge', 8, 20, 0],
  ['away from the left edge', 8, 0, null],
  ['almost at the right edge', 992, 980, 1000],
  ['away from the right edge', 992, 1000, null],
])('snaps to an edge only when scrolling towards it: %s', (_, left, previous, target) => {
  expect(getSnapTarget(left, previous, 1000)).toBe(target)
})

const visit = (values: Partial<VisitRecord>) =>
  new Visit({
    nurse_id: 1,
    plannedStartTime: at(3, 10, 10),
    plannedEndTime: at(3, 10, 10, 30),
    recurrenceInfo: { slotStartTime: at(3, 10, 9), duration: 30 } as VisitRecord['recurrenceInfo'],
    ...values,
  })
const night = (month: number, day: number): Partial<VisitRecord> => ({
  plannedStartTime: at(month, day, 22),
  plannedEndTime: at(month, day + 1, 6),
})
test.each([
  ['an ordinary one', 3, 10],
  ['the clocks go forward', 3, 27],
  ['the clocks go back', 10, 30],
])('the box of a night visit ends at the right hour: %s', (_, month, day) => {
  const place = { dayStart: at(month, day + 1, 0), carerId: 1 }
  expect(getBox(visit(night(month, day)), place)).toEqual({ start: -2, length: 8 })
})
const reported = { actualStartTime: at(3, 10, 11), actualEndTime: at(3, 10, 12) }

test.each<[string, Partial<VisitRecord>, number | null, boolean, [start: number, length: number]]>([
  ["in a carer's row", {}, 1, false, [10, 0.5]],
  ['unfilled', { nurse_id: null }, null, false, [9, 0.5]],
  ['unfilled, for several carers', { requiredUsers: 2 }, null, false, [10, 0.5]],
  ['done, planned times', { status: 'OK', ...reported }, 1, false, [10, 0.5]],
  ['done, reported times', { status: 'OK', ...reported }, 1, true, [11, 1]],
  ['started, reported times', { status: 'STARTED', actualStartTime: at(3, 10, 11) }, 1, true, [11, 0.5]],
  ['not started, reported times', {}, 1, true, [10, 0.5]],
])('the box of a visit: %s', (_, values, carerId, showReportedTimes, [start, length]) => {
  expect(getBox(visit(values), { dayStart: at(3, 10, 0), carerId, showReportedTimes })).toEqual({
    start,
    length,
  })
})
