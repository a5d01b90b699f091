import { now } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { vent } from '../../../common/events'
import { t } from '../../../common/texts'
import { showSuccess } from '../../../ui/toasts'
import { makeClientVisit } from '../calendar/newVisit'
import { openVisitEditor } from './VisitSlotEditView'

/** Plans a visit from anywhere in the office. It begins now, until the user chooses client, day and time. */
export function openNewVisit() {
  const minute = now() - (now() % TIME_MINUTE)
  openVisitEditor(makeClientVisit(null, minute), {
    onSaved: (visit) => {
      showSuccess(t('visits.visit created'))
      // A board or calendar that is open doesn't know about the new visit.
      if (visit) vent.fire('visits:needsUpdating', [visit])
    },
  })
}
