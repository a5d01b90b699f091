import { trackFault } from '../../../common/errorReports'
import { errorToastLines } from '../../../common/errors'
import { sameId } from '../../../common/sameId'
import type { ShareRecord } from '../../../model/report/VisitReport'
import { Visit } from '../../../model/visit/Visit'
import { VisitClientCollectionV2 } from '../../../model/visit/VisitClientCollectionV2'
import { showError } from '../../../ui/toasts'
import { openVisitEditor } from '../../schedule'

/** The editor reads the visit itself. */
export async function findVisit({ visitId, clientId, seriesId, plannedStartTime }: ShareRecord) {
  if (visitId !== null) return new Visit({ id: visitId })
  // An occurrence that nobody has touched yet is found by its series and time.
  const visits = await new VisitClientCollectionV2([], {
    clientId,
    startTime: new Date(plannedStartTime),
    endTime: new Date(plannedStartTime + 1),
  }).fetch()
  return visits.find(
    (visit) =>
      visit.getStartTime() === plannedStartTime &&
      !visit.isAllocated() &&
      sameId(visit.getRecurrenceInfo()?.recurrenceId, seriesId),
  )
}

/**
 * Opens the visit behind a row in its editor. What has begun is only looked at, as on the boards; one that was missed can be
 * cancelled or given to somebody also when its day is over: else no month could be closed.
 */
export async function openShare(share: ShareRecord, onSaved: () => void) {
  try {
    const visit = await findVisit(share)
    if (visit) openVisitEditor(visit, { onSaved, isReadOnly: (stored) => !stored.isNotStartedByAnyone() })
    else onSaved()
  } catch (error) {
    trackFault(error)
    for (const line of errorToastLines(error)) showError(line)
  }
}
