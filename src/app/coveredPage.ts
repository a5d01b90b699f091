import { runInAction } from 'mobx'
import { dirtyState } from '../common/dirty'
import { reqres } from '../common/events'
import { leaveQuestion } from '../common/navigation/leaving'
import { ESessionStateLoggedIn } from '../common/session'
import { isOthersSession } from '../common/signedIn'
import { storage } from '../common/storage'
import { vl } from '../common/vl'
import { regions } from '../ui/regions'
import { clearAll } from '../ui/toasts'
import { closeLockScreen, openLockScreen, showSpinner } from './LockScreen'

/** Whether a sign-in covers the office page. The phone's lock screen has its own rules. */
export const isPageCovered = () => !vl.phoneApp && regions.login !== null

/** Covers the page when the session has ended: unsaved changes wait for their user, and nobody else can read them. */
export function coverPage() {
  leaveQuestion.answer?.(false)
  clearAll()
  runInAction(() => (vl.isInLoginPage = true))
  openLockScreen()
}

/** If the same user signs in again, the page is as it was. For anybody else it reloads. */
export function uncoverPage() {
  if (isOthersSession()) {
    dirtyState.drop()
    reqres.request('cache:clear')
    storage.forgetDrafts()
    location.reload()
    return
  }
  localStorage.setItem('sessionState', ESessionStateLoggedIn)
  runInAction(() => (vl.isInLoginPage = false))
  closeLockScreen()
}

/** Reloads the page for the user who has signed in in another tab. Until that arrives, the earlier user's records are covered. */
export function reloadCovered() {
  showSpinner()
  dirtyState.drop()
  location.reload()
}
