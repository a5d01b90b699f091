import type { Visit } from '../../model/visit/Visit'
import { getVisitKey } from '../../model/visit/VisitsByCarer'
import { getBox } from './timeAxis'

function isCoveredBy(visit: Visit, other: Visit) {
  const [start, end] = [visit.getPlannedStartTime(), visit.getPlannedEndTime()]
  const [otherStart, otherEnd] = [other.getPlannedStartTime(), other.getPlannedEndTime()]
  if (start == null || end == null || otherStart == null || otherEnd == null) return false
  if (otherStart !== start) return otherStart < start && otherEnd > start
  if (otherEnd !== end) return end < otherEnd
  return (visit.id ?? Infinity) > (other.id ?? Infinity)
}

/** The visits of a row that are drawn over another: the later one of two, else the shorter, else the one stored later. */
export const findOverlapping = (visits: readonly Visit[]): ReadonlySet<Visit> =>
  new Set(visits.filter((visit) => visits.some((other) => other !== visit && isCoveredBy(visit, other))))

/**
 * Puts the unfilled visits into rows so that none covers another: each goes into the first row that has room. Visits in `last`
 * keep their rows, so that nothing jumps when others come or go.
 */
export function packVisits(
  visits: readonly Visit[],
  dayStart: Date,
  last: readonly (readonly Visit[])[] = [],
) {
  const places = new Map(
    last.flatMap((row, place) => row.map((visit) => [getVisitKey(visit), place] as const)),
  )
  const rows: { visit: Visit; start: number; end: number }[][] = []
  const put = (place: number, visit: Visit, start: number, end: number) => {
    while (rows.length <= place) rows.push([])
    rows[place]!.push({ visit, start, end })
  }
  const boxes = visits.map((visit) => {
    const { start, length } = getBox(visit, { dayStart, carerId: null })
    return { visit, start, end: start + length, place: places.get(getVisitKey(visit)) }
  })
  for (const { visit, start, end, place } of boxes) if (place !== undefined) put(place, visit, start, end)
  for (const { visit, start, end, place } of boxes) {
    if (place !== undefined) continue
    const free = rows.findIndex((row) => row.every((other) => start >= other.end || end <= other.start))
    put(free < 0 ? rows.length : free, visit, start, end)
  }
  return rows.map((row) => row.map(({ visit }) => visit))
}
