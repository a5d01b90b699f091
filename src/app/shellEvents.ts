import { pageEvents, vent } from '../common/events'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { clearAll, showError } from '../ui/toasts'
import { followLink } from './links'
import { sessionTimer } from './SessionTimer'
import { lookForUpdate } from './UpdatedDialog'

function startWatching() {
  sessionTimer.start()
  // On the phone, the sign-in checks the version.
  if (!vl.phoneApp) void lookForUpdate()
}

function showUnread(amount: number) {
  document.title = amount > 0 ? `(${amount}) Velmora` : 'Velmora'
}

/** Handles the events that concern the whole page, whatever screen is open. */
export function listenToPage() {
  document.addEventListener('click', followLink)
  vent.on('request:forbidden', (reason: string) => void showError(`${t('errors.2016')} (${reason})`))
  pageEvents.on('global:focus', () => {
    // Catch up with other tabs before the user's first click here.
    sessionTimer.tick()
    startWatching()
  })
  pageEvents.on('global:blur', () => (vl.phoneApp ? sessionTimer.stop() : sessionTimer.rest()))
  pageEvents.on('global:notificationschange', ({ amount }: { amount: number }) => showUnread(amount))
  pageEvents.on('logout:complete', () => {
    clearAll()
    sessionTimer.closeWarning()
    showUnread(0)
  })
  startWatching()
}
