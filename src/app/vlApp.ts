import { runInAction } from 'mobx'
import { EUserRoleCarer } from '../common/constants'
import { dirtyState } from '../common/dirty'
import { pageEvents, reqres, vent } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { leaveQuestion } from '../common/navigation/leaving'
import { ESessionStateLoggedIn, sessionMark } from '../common/session'
import { isOthersSession } from '../common/signedIn'
import { vl } from '../common/vl'
import { resetUser, setUserData } from '../common/vlTrace'
import '../model/globalCollections'
import { clearSettings, followSettings, settingsStored } from '../model/settings/vlAppSettings'
import '../offline/theCache'
import { track, trackLogin } from '../platform/analytics'
import { hasOpenDialog } from '../ui/dialog'
import { setContent } from '../ui/regions'
import { clearAll } from '../ui/toasts'
import { Router } from './Router'

/** Takes over the user and the role that the sign-in has stored. */
function takeStoredUser() {
  const user = localStorage.getItem('user')
  const userRole = localStorage.getItem('userRole')
  if (!user || !userRole) return
  runInAction(() => {
    vl.userRole = userRole
    vl.user.initialize = user === 'initialize'
    vl.user.clear({ doNotCache: true })
    if (!vl.user.initialize) vl.user.set(JSON.parse(user) as object, { doNotCache: true })
  })
  if (!vl.user.initialize) trackLogin(vl.user.toJSON())
}

/** Completes every sign-in and sign-out on the page. */
export class VlAppMain {
  constructor() {
    // Sets the organisation's language before anything is rendered.
    vl.settings()
    reqres.request('app:recreateCollections')
    runInAction(() => (vl.router = new Router()))
    pageEvents.on('logout:complete', clearSettings)
    if (!vl.user.id) return
    // The user was already signed in when the app started, but somebody else may hold the phone now.
    if (vl.phoneApp) vent.fire('login:requestLockScreen')
    setUserData()
  }

  async makeLogin() {
    if (vl.phoneApp) track('login', 'login', 'triggered')
    // No screen works without the organisation's settings, so don't complete the sign-in.
    if (!settingsStored()) return
    runInAction(followSettings)
    // On the lock screen, the next user can sign in before the previous one has signed out.
    if (vl.user.id && isOthersSession()) this.#forgetUser()
    reqres.request('app:recreateCollections')
    takeStoredUser()
    setUserData()

    // Ids are only valid for one back end, so ask the cache whose records it holds.
    const mark = sessionMark()
    const userChanged = Boolean(await reqres.request('cache:isForeign'))
    if (mark !== sessionMark()) return
    if (userChanged) vent.fire('login', { userChanged })
    else vent.fire('login')
    localStorage.setItem('sessionState', ESessionStateLoggedIn)
    if (vl.phoneApp) track('login', 'all', 'success')
    this.refreshUrl({ userChanged })
  }

  /**
   * Shows the right screen after a sign-in: the one that was open, loaded again, or the first one for the role. If the
   * phone was only unlocked, the open screen or dialog stays as it is, with everything typed into it.
   */
  refreshUrl({ userChanged = false, staysOpen = false }) {
    const { fragment } = hashHistory
    if (staysOpen && (fragment || hasOpenDialog())) return
    const isForgotten = vl.userRole === EUserRoleCarer && (userChanged || fragment === 'profile')
    if (!fragment) vl.router?.home({ resetDay: true })
    // Replace the address, so that the back button doesn't lead to the previous user's visit.
    else if (isForgotten) hashHistory.navigate('', { trigger: true, replace: true })
    else hashHistory.run()
  }

  makeLogout() {
    this.#forgetUser()
    vl.router?.home()
  }

  /** Removes everything that was loaded or opened for this user, so that the next one sees none of it. */
  #forgetUser() {
    dirtyState.drop()
    resetUser()
    vent.fire('logout')
    reqres.request('cache:clear')
    reqres.request('app:deleteCollections')
    leaveQuestion.answer?.(false)
    clearAll()
    // The next screen takes a moment to load.
    setContent(null)
  }
}

let mainApp: VlAppMain | null = null

export const vlApp = () => (mainApp ??= new VlAppMain())
