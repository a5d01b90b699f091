import { runInAction } from 'mobx'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { DayBoard } from '../DayBoard'
import { WorkDataRangeCombined } from '../WorkDataRangeCombined'

/** The same day with other visits, only to be looked at. */
export function makePreview({ startDate, endDate, team, data }: DayBoard, visits: VisitRecord[]) {
  const preview = new DayBoard(startDate, team)
  const shown = new WorkDataRangeCombined({ startTime: startDate, endTime: endDate, partial: false })
  shown.set({
    visits,
    workSlots: data?.getWorkSlots().toJSON() ?? [],
    absences: data?.getAbsences().toJSON() ?? [],
  })
  runInAction(() => {
    preview.data = shown
    preview.state = 'ready'
    preview.visits.take(visits)
  })
  return preview
}
