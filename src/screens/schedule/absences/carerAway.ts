import { trackFault } from '../../../common/errorReports'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { InterruptionCollection } from '../../../model/interruption/InterruptionCollection'
import type { Visit } from '../../../model/visit/Visit'
import { showWarning } from '../../../ui/toasts'
import { absenceInWords } from '../editor/newVisitRefusals'

/** The carer's absences in which some visits lie, in a sentence; null when the carer is there. */
export async function findAbsences(nurseId: number, visits: readonly Visit[]) {
  const absences = await new InterruptionCollection([], { nurseId }).fetch()
  const inTheWay = absences
    .map((absence) => absence.toJSON())
    .filter(({ startTime, endTime }) =>
      visits.some(
        (visit) =>
          (startTime ?? 0) < (visit.getEndTime() ?? 0) && (endTime ?? Infinity) > (visit.getStartTime() ?? 0),
      ),
    )
  if (!inTheWay.length) return null
  const line = t('visits.visit during absence', { absences: inTheWay.map(absenceInWords).join(', ') })
  return `${vl.nurseCollection?.findDistinctName(nurseId)}: ${line}`
}

/** Tells who has just given a visit to somebody who is ill: nothing forbids it, but nobody may come. */
export async function warnOfAbsence(visit: Visit) {
  const carerId = visit.getCarerId()
  const absences = carerId === null ? null : await findAbsences(carerId, [visit]).catch(trackFault)
  if (absences) showWarning(absences)
}
