import { now } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { atClock, getShortTimeString } from '../../../common/dates'
import { vent } from '../../../common/events'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { t } from '../../../common/texts'
import { showSuccess } from '../../../ui/toasts'
import { makeClientVisit } from '../calendar/newVisit'
import { readOpenPage } from './openPage'
import { openVisitEditor } from './VisitSlotEditView'

/** From anywhere in the office: a visit that begins now, on the day and for the client of the open page, until others are chosen. */
export function openNewVisit() {
  const { clientId, day } = readOpenPage(hashHistory.fragment)
  const minute = now() - (now() % TIME_MINUTE)
  const start = day ? atClock(day, getShortTimeString(minute)) : minute
  openVisitEditor(makeClientVisit(clientId, start), {
    choosesClient: true,
    onSaved: (visit) => {
      showSuccess(t('visits.visit created'))
      // A board or calendar that is open has not asked for it.
      if (visit) vent.fire('visits:needsUpdating', [visit])
    },
  })
}
