import { TIME_MINUTE } from '../../common/constants'
import { sameId } from '../../common/sameId'
import type { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'

export interface Drop {
  /** The carer in whose row the visit is dropped. */
  to: number
  /** The carer from whose row the box comes; null from the unfilled visits. */
  from?: number | null
  /** The new start; left out when the box keeps its place on the time axis. */
  start?: number | null
}

export type PlannedChange = Partial<
  Pick<VisitRecord, 'nurse_id' | 'additionalUsers' | 'plannedStartTime' | 'plannedEndTime'>
>

/**
 * How a drop changes a visit: the changed fields (none if all stays as it was), or why it is refused. Overlaps, absences and
 * missing certifications never prevent a drop: they are only marked.
 */
export function planDrop(
  visit: Visit,
  { to, from = null, start = null }: Drop,
): { change: PlannedChange } | { refusal: 'carerIsThere' | 'tooManyCarers' } {
  const main = visit.getCarerId()
  const others = visit.getAdditionalUsers()
  if (!sameId(from, to) && visit.allocatedToUser(to)) return { refusal: 'carerIsThere' }

  const change: PlannedChange = {}
  // An additional carer joins at the time that the others have.
  const newStart = main === null || from !== null ? (start ?? visit.getStartTime()) : visit.getStartTime()
  if (newStart != null && newStart !== visit.getPlannedStartTime()) {
    change.plannedStartTime = newStart
    change.plannedEndTime = newStart + visit.getDuration() * TIME_MINUTE
  }
  if (!visit.allocatedToUser(to)) {
    if (main === null || sameId(from, main)) change.nurse_id = to
    else change.additionalUsers = [...others.filter((id) => !sameId(id, from)), to]
  }
  const carers = change.additionalUsers?.length ?? 0
  if (carers > others.length && carers >= (visit.getRequiredUsers() ?? 1)) return { refusal: 'tooManyCarers' }
  return { change }
}
