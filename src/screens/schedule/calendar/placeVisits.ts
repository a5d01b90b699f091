import { compareDays, getDateStart, getDayAfter } from '../../../common/dates'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { columnHours, getClockMinutes, getDayIndex, overflowHours, type ShownDays } from './calendarTime'

/** Where a visit is drawn. A visit at night has a second box, below the day before or at the top of the next day. */
export interface VisitBox {
  key: string
  visit: Visit
  /** The column, counted from the first day. */
  day: number
  /** Minutes since the column's midnight, by the clock. No box reaches beyond its column. */
  from: number
  to: number
  /** Whether the visit begins on this day, or this is the first day shown: a list of the days has the visit only there. */
  isListed: boolean
  /** Its place among the boxes at the same time, from the left. */
  place: number
}

interface Drawn extends VisitBox {
  start: number
  end: number
}

/** The times at which a visit is drawn: the planned ones, or without a carer its whole window. */
export function getDrawnSpan(visit: Visit) {
  const [start, end] = visit.isAllocated()
    ? [visit.getStartTime(), visit.getEndTime()]
    : [visit.getSlotStartTime(), visit.getSlotEndTime()]
  return start == null || end == null ? null : { start, end }
}

function getColumns(visit: Visit, { first, size }: ShownDays) {
  const { start, end } = getDrawnSpan(visit)!
  const day = getDayIndex(first, start)
  // A visit without a carer that begins before the shown days belongs to the week before.
  if (day < 0 && !visit.isAllocated()) return []
  const isOneDay = compareDays(start, end)
  const columns = [day]
  if (day > 0 && isOneDay && getClockMinutes(getDateStart(end), end) <= overflowHours * 60)
    columns.push(day - 1)
  if (!isOneDay && end > getDayAfter(start, 1).getTime()) columns.push(day + 1)
  return columns.filter((column) => column >= 0 && column < size)
}

/** Places visits in their days. Visits at the same time are side by side. */
export function placeVisits(visits: readonly Visit[], days: ShownDays): VisitBox[] {
  const boxes: Drawn[] = []
  // Visits without a carer come first, and so further to the left.
  for (const visit of [...visits].sort((a, b) => Number(a.isAllocated()) - Number(b.isAllocated()))) {
    const span = getDrawnSpan(visit)
    if (!span) continue
    for (const day of getColumns(visit, days)) {
      const midnight = getDayAfter(days.first, day)
      const from = Math.max(getClockMinutes(midnight, span.start), 0)
      const to = Math.min(getClockMinutes(midnight, span.end), columnHours * 60)
      const isListed = day === Math.max(getDayIndex(days.first, span.start), 0)
      const key = `${getVisitKey(visit)}:${day}`
      boxes.push({ key, visit, day, from, to, isListed, place: 0, ...span })
    }
  }
  boxes.sort((a, b) => a.start - b.start || a.end - b.end)
  setPlaces(boxes)
  return boxes.map(({ start: _start, end: _end, ...box }) => box)
}

function setPlaces(boxes: Drawn[]) {
  for (const [index, box] of boxes.entries()) {
    // A night visit has the same place on both of its days.
    if (box.place > 0) continue
    const taken = boxes
      .slice(0, index)
      .filter((other) => other.day === box.day && other.end > box.start)
      .map((other) => other.place)
    while (taken.includes(box.place)) box.place++
    if (compareDays(box.start, box.end)) continue
    for (const later of boxes.slice(index + 1)) if (later.visit === box.visit) later.place = box.place
  }
}

/** The hour at which a week opens: 7:00, or the first visit if a carer only works at night. */
export function getFirstHour(boxes: readonly Pick<VisitBox, 'from' | 'to'>[]) {
  const [morning, evening, midnight] = [7 * 60, 20 * 60, 24 * 60]
  if (!boxes.length || boxes.some(({ from, to }) => from < evening && to > morning)) return morning / 60
  const starts = boxes.map(({ from }) => from)
  // Later boxes belong to the next day, and are in its column too.
  const late = starts.filter((from) => from >= evening && from < midnight)
  return Math.floor(Math.min(...(late.length ? late : starts)) / 60)
}

/** In per cent of the column's width. Each further box covers the one before, except for its left edge. */
export function getSides(place: number) {
  const left = Math.min(15 * place + 2, 70)
  return { left, width: 90 - left }
}
