import { getWorkshiftCombinedTimes } from '../../common/workingSpans'
import type { Nurse } from '../../model/user/Nurse'
import type { NurseCollection } from '../../model/user/NurseCollection'
import type { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import type { WorkSlot } from '../../model/work/WorkSlot'
import type { WorkSlotCollection } from '../../model/work/WorkSlotCollection'

export interface HomeDay {
  carers: NurseCollection
  visits: VisitRangeCollection
  workSlots: WorkSlotCollection
}

/** Who is away for the whole of it doesn't work then. A holiday may go on as an illness. */
function isWorked(slot: WorkSlot, carer: Nurse | undefined) {
  const absences = (carer?.get('interruptions') ?? []).map(({ startTime, endTime }) => ({
    getStartTime: () => startTime ?? 0,
    getEndTime: () => endTime ?? Infinity,
  }))
  return !getWorkshiftCombinedTimes(absences).some(
    ({ start, end }) => start <= slot.getStartTime()! && end >= slot.getEndTime()!,
  )
}

/** The team's carers with a visit of their own, whatever its state, or with working time on the day. */
export function getCarersWorkingToday({ carers, visits, workSlots }: HomeDay, team: string) {
  const atWork = new Set([
    ...visits.map((visit) => visit.getCarerId()),
    ...workSlots
      .filter((slot) => isWorked(slot, carers.get(slot.get('nurseId'))))
      .map((slot) => slot.get('nurseId')),
  ])
  return carers.getActiveCarersForTeam(team).filter(({ id }) => atWork.has(id))
}
