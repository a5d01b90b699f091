import type { NurseCollection } from '../../model/user/NurseCollection'
import type { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import { getWorkedTime } from '../../model/work/getWorkedTime'
import type { WorkSlotCollection } from '../../model/work/WorkSlotCollection'

export interface HomeDay {
  carers: NurseCollection
  visits: VisitRangeCollection
  workSlots: WorkSlotCollection
}

/** The team's carers with a visit of their own, whatever its state, or with working time on the day. */
export function getCarersWorkingToday({ carers, visits, workSlots }: HomeDay, team: string) {
  const atWork = new Set([
    ...visits.map((visit) => visit.getCarerId()),
    ...workSlots
      .filter((slot) => {
        // Who is away for the whole of it doesn't work then.
        const absences = carers.get(slot.get('nurseId'))?.get('interruptions')
        return getWorkedTime([slot.toJSON()], absences ?? []) > 0
      })
      .map((slot) => slot.get('nurseId')),
  ])
  return carers.getActiveCarersForTeam(team).filter(({ id }) => atWork.has(id))
}
