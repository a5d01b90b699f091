import type { Visit } from '../../model/visit/Visit'
import { getVisitKey } from '../../model/visit/VisitsByCarer'
import { getBox } from './timeAxis'

/**
 * Puts the unfilled visits into rows so that none covers another: each goes into the first row that has room. Those of
 * `last` keep their rows, so that nothing jumps when another one comes or goes.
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
