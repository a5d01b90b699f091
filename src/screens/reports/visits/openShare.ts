import { trackFault } from '../../../common/errorReports'
import { errorToastLines } from '../../../common/errors'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { sameId } from '../../../common/sameId'
import type { ShareRecord } from '../../../model/report/VisitReport'
import { Visit } from '../../../model/visit/Visit'
import { VisitClientCollectionV2 } from '../../../model/visit/VisitClientCollectionV2'
import { regions } from '../../../ui/regions'
import { showError } from '../../../ui/toasts'
import { openVisitEditor } from '../../schedule'

/** The visit of a row. The editor loads its data itself. */
export async function findVisit({ visitId, clientId, seriesId, plannedStartTime }: ShareRecord) {
  if (visitId !== null) return new Visit({ id: visitId })
  // An occurrence that nobody has changed yet has no id: find it by its series and time.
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

/** Identifies the latest click on a row. */
let latest = {}

/**
 * Opens the visit of a row in its editor. A visit that has started is read-only, as on the boards. A missed one can
 * still be cancelled or assigned after its day: otherwise no month could be closed.
 */
export async function openShare(share: ShareRecord, onSaved: () => void) {
  const isHere = hashHistory.watch()
  const click = (latest = {})
  try {
    const visit = await findVisit(share)
    // Don't open it over another visit or page that the user has opened meanwhile.
    if (click !== latest || !isHere() || regions.modals.length) return
    if (visit) openVisitEditor(visit, { onSaved, isReadOnly: (stored) => !stored.isNotStartedByAnyone() })
    else onSaved()
  } catch (error) {
    trackFault(error)
    for (const line of errorToastLines(error)) showError(line)
  }
}
