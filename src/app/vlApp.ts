import { runInAction } from 'mobx'
import { pageEvents, reqres, vent } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { leaveQuestion } from '../common/navigation/leaving'
import { ESessionStateLoggedIn } from '../common/session'
import { vl } from '../common/vl'
import { resetUser, setUserData } from '../common/vlTrace'
import '../model/globalCollections'
import { clearSettings, settingsStored } from '../model/settings/vlAppSettings'
import { track, trackLogin } from '../platform/analytics'
import { clearAll } from '../ui/toasts'
import { Router } from './Router'

/** Completes every sign-in and sign-out of the page. */
export class VlAppMain {
  constructor() {
    reqres.request('app:recreateCollections')
    runInAction(() => (vl.router = new Router()))
    pageEvents.on('logout:complete', clearSettings)
    if (vl.user.id) setUserData()
  }

  makeLogin() {
    if (vl.phoneApp) track('login', 'login', 'triggered')
    // Without the tenant's settings no screen works: such a sign-in isn't completed.
    if (!settingsStored()) return
    reqres.request('app:recreateCollections')
    const user = localStorage.getItem('user')
    const userRole = localStorage.getItem('userRole')
    if (user && userRole) {
      runInAction(() => {
        vl.userRole = userRole
        vl.user.initialize = user === 'initialize'
        if (!vl.user.initialize) vl.user.set(JSON.parse(user) as object)
      })
      if (!vl.user.initialize) trackLogin(vl.user.toJSON())
    }
    setUserData()

    const lastUser = localStorage.getItem('cacheUserId')
    const userChanged =
      Boolean(lastUser && lastUser !== String(vl.user.id)) ||
      Boolean(reqres.request<boolean>('cache:isForeign'))
    for (const key of userChanged ? ['serviceValueCache', 'visitCache', 'cacheUserId'] : []) {
      localStorage.removeItem(key)
    }
    if (userChanged) vent.fire('login', { userChanged: true })
    else vent.fire('login')
    localStorage.setItem('cacheUserId', String(vl.user.id))
    localStorage.setItem('sessionState', ESessionStateLoggedIn)
    if (vl.phoneApp) track('login', 'all', 'success')
    this.refreshUrl(userChanged)
  }

  /** Shows the right screen after a sign-in: the one that was open, built anew, or the first one of the role. */
  refreshUrl(forceReload: boolean) {
    const { fragment } = hashHistory
    const isForgotten = vl.userRole === 'ROLE_CARER' && (forceReload || fragment === 'profile')
    if (isForgotten && fragment) hashHistory.navigate('', { trigger: true })
    else if (isForgotten || !fragment) vl.router?.home({ resetDay: true })
    else hashHistory.run()
  }

  makeLogout() {
    resetUser()
    vent.fire('logout')
    reqres.request('cache:clear')
    reqres.request('app:deleteCollections')
    leaveQuestion.answer?.(false)
    clearAll()
    vl.router?.home()
  }
}

let mainApp: VlAppMain | null = null

export const vlApp = () => (mainApp ??= new VlAppMain())
