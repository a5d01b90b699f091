import { now } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { vent } from '../../../common/events'
import { t } from '../../../common/texts'
import { showSuccess } from '../../../ui/toasts'
import { makeClientVisit } from '../calendar/newVisit'
import { openVisitEditor } from './VisitSlotEditView'

/** From anywhere in the office: a visit that begins now, until client, day and time are chosen. */
export function openNewVisit() {
  const minute = now() - (now() % TIME_MINUTE)
  openVisitEditor(makeClientVisit(null, minute), {
    onSaved: (visit) => {
      showSuccess(t('visits.visit created'))
      // A board or calendar that is open has not asked for it.
      if (visit) vent.fire('visits:needsUpdating', [visit])
    },
  })
}
