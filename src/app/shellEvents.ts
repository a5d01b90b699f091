import { pageEvents, vent } from '../common/events'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { clearAll, showError } from '../ui/toasts'
import { followLink } from './links'
import { sessionTimer } from './SessionTimer'
import { lookForUpdate } from './UpdatedDialog'

function startWatching() {
  sessionTimer.start()
  // The phone's own version is looked at by its sign-in.
  if (!vl.phoneApp) void lookForUpdate()
}

function showUnread(amount: number) {
  document.title = amount > 0 ? `(${amount}) Velmora` : 'Velmora'
}

/** What the page as a whole does about events, whatever screen is open. */
export function listenToPage() {
  document.addEventListener('click', followLink)
  vent.on('request:forbidden', (reason: string) => void showError(`${t('errors.2016')} (${reason})`))
  pageEvents.on('global:focus', () => {
    // What other tabs have done meanwhile counts before the first click here.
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
