import { runInAction } from 'mobx'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyKnowsContract } from '../../../common/propertyNames'
import type { Visit } from '../../../model/visit/Visit'
import { getVisitKey } from '../../../model/visit/VisitsByCarer'
import { DayBoard } from '../DayBoard'
import { carersOf } from '../TeamFilter'
import { WorkDataRangeCombined } from '../WorkDataRangeCombined'

const noCarers = { nurse_id: null, additionalUsers: [], plannedStartTime: null, plannedEndTime: null }

/** A read-only board of the same day, as it would be with these visits copied onto it. */
export function makePreview(board: DayBoard, copied: readonly Visit[]) {
  const { startDate, endDate, team, data } = board
  const keys = new Set(copied.map(getVisitKey))
  const others = board.shownVisits.filter((visit) => !keys.has(getVisitKey(visit)))
  // An organisation's own back end may release all visits of the day.
  const isReleased = isPropertyEnabled(EPropertyKnowsContract)
    ? (visit: Visit) => isInTheWay(visit, copied)
    : (visit: Visit) => visit.isClientVisit() && visit.getStartTime()! >= startDate.getTime()
  const visits = [
    ...copied.map((visit) => visit.toJSON()),
    ...others.map((visit) => ({ ...visit.toJSON(), ...(isReleased(visit) && noCarers) })),
  ]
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

/** A visit loses its carers when one of them gets another visit at that time. */
const isInTheWay = (visit: Visit, copied: readonly Visit[]) =>
  copied.some(
    (other) =>
      other.getPlannedStartTime()! < visit.getPlannedEndTime()! &&
      other.getPlannedEndTime()! > visit.getPlannedStartTime()! &&
      carersOf(other).some((id) => carersOf(visit).includes(id)),
  )
