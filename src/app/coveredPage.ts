import { runInAction, when } from 'mobx'
import { dirtyState } from '../common/dirty'
import { reqres } from '../common/events'
import { leaveQuestion } from '../common/navigation/leaving'
import { ESessionStateLoggedIn } from '../common/session'
import { isOthersSession } from '../common/signedIn'
import { storage } from '../common/storage'
import { vl } from '../common/vl'
import { regions } from '../ui/regions'
import { clearAll } from '../ui/toasts'
import { loadAhead } from './loadAhead'
import { closeLockScreen, openLockScreen } from './LockScreen'
import { screens } from './screens'

/** Whether the office's page waits below a sign-in. The phone's lock screen has rules of its own. */
export const isPageCovered = () => !vl.phoneApp && regions.login !== null

/** The session has ended: what is unsaved waits for its user, and nobody can read it. */
export function coverPage() {
  leaveQuestion.answer?.(false)
  clearAll()
  runInAction(() => (vl.isInLoginPage = true))
  openLockScreen()
}

/** Who signs in again finds the page as it was; for anybody else it begins anew. */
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

/** Once the session has ended there may be no network to load the sign-in with. */
export const loadSignInAhead = () =>
  when(
    () => Boolean(vl.dirty),
    () => void loadAhead(() => screens.signIn?.()),
  )
