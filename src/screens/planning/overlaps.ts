import type { Visit } from '../../model/visit/Visit'

function isCoveredBy(visit: Visit, other: Visit) {
  const [start, end] = [visit.getPlannedStartTime(), visit.getPlannedEndTime()]
  const [otherStart, otherEnd] = [other.getPlannedStartTime(), other.getPlannedEndTime()]
  if (start == null || end == null || otherStart == null || otherEnd == null) return false
  if (otherStart !== start) return otherStart < start && otherEnd > start
  if (otherEnd !== end) return end < otherEnd
  return (visit.id ?? Infinity) > (other.id ?? Infinity)
}

/** The visits of a lane that are drawn over another: the later one of two, else the shorter, else the one stored later. */
export const findOverlapping = (visits: readonly Visit[]): ReadonlySet<Visit> =>
  new Set(visits.filter((visit) => visits.some((other) => other !== visit && isCoveredBy(visit, other))))
