import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import type { DayBoard } from '../DayBoard'
import type { VisitReleaseAndAllocateCollection } from './VisitReleaseAndAllocateCollection'

/** Gives a day's visits to the suggested carers. Returns how many were left out because their carers are busy elsewhere. */
export async function copyDay(board: DayBoard, suggested: VisitReleaseAndAllocateCollection) {
  try {
    await suggested.save()
  } finally {
    // Also after a refusal: a colleague has planned something meanwhile, and the next attempt must start from that.
    await board.reload()
  }
  const planned = new Map(board.visits.map((visit) => [getVisitKey(visit), visit]))
  const isDone = (visit: (typeof suggested.models)[number]) =>
    planned.get(getVisitKey(visit))?.allocatedToUser(visit.getCarerId())
  return suggested.filter((visit) => !isDone(visit)).length
}
