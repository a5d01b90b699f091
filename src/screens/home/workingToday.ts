import type { NurseCollection } from '../../model/user/NurseCollection'
import type { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import { getWorkedTime } from '../../model/work/getWorkedTime'
import type { WorkSlotCollection } from '../../model/work/WorkSlotCollection'

export interface HomeDay {
  carers: NurseCollection
  visits: VisitRangeCollection
  workSlots: WorkSlotCollection
}

/** The team's carers who have a visit of their own today, whatever its status, or working time. */
export function getCarersWorkingToday({ carers, visits, workSlots }: HomeDay, team: string) {
  const atWork = new Set([
    ...visits.map((visit) => visit.getCarerId()),
    ...workSlots
      .filter((slot) => {
        // Carers who are away for all of their working time don't work.
        const absences = carers.get(slot.get('nurseId'))?.get('interruptions')
        return getWorkedTime([slot.toJSON()], absences ?? []) > 0
      })
      .map((slot) => slot.get('nurseId')),
  ])
  return carers.getActiveCarersForTeam(team).filter(({ id }) => atWork.has(id))
}
