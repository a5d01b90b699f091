import { runInAction } from 'mobx'
import { removeCookie } from '../common/cookies'
import { dirtyState } from '../common/dirty'
import { pageEvents, reqres } from '../common/events'
import { request } from '../common/http'
import { hashHistory } from '../common/navigation/HashHistory'
import { mayLeave } from '../common/navigation/leaving'
import { ESessionStateLoggedOut, renewSessionMark } from '../common/session'
import { clearPersistentToken, getHeaderToken, getJwtToken, getPersistentToken } from '../common/tokens'
import { vl, type Vl } from '../common/vl'
import { User } from '../model/user/User'
import { trackLogin } from '../platform/analytics'
import { trackError } from '../platform/crashReports'
import { publicRouter } from './PublicRouter'
import type { VlAppMain } from './vlApp'

declare module '../common/vl' {
  interface Vl {
    /** The signed-in user; an empty record when nobody is signed in. The same object for the life of the page. */
    user: User & { initialize?: boolean }
    /** True while the sign-in screen is the expected page. */
    isInLoginPage: boolean
    doLogout: () => Promise<void>
  }
}

const removedAtLogout = [
  'user',
  'userRole',
  'settings',
  'token',
  'sessionHash',
  'nurseViewCurrentDay',
  'jwtToken',
  'tenantCreatedDate',
  'intercomAppId',
]

/** Owns the signed-in state of the page: restores it at the start, completes sign-ins, runs sign-outs. */
export class VlAppContainer {
  mainApp: VlAppMain | null = null
  #loading: Promise<VlAppMain> | null = null

  async start() {
    const stored = localStorage.getItem('user')
    const user: Vl['user'] = new User()
    if (stored && stored !== 'initialize') {
      try {
        user.set(JSON.parse(stored) as object)
        trackLogin(user.toJSON())
      } catch (error) {
        trackError(error, { user: stored })
      }
    }
    user.initialize = stored === 'initialize'
    runInAction(() => {
      vl.user = user
      vl.userRole = localStorage.getItem('userRole')
      vl.doLogout = () => this.doLogout()
    })
    if (!localStorage.getItem('sessionState')) localStorage.setItem('sessionState', ESessionStateLoggedOut)

    pageEvents.on('login', () => void this.loadMainApp().then((mainApp) => mainApp?.makeLogin()))
    pageEvents.on('login:offlineLogin', () => this.mainApp?.refreshUrl(false))
    pageEvents.on('logout', (options?: { reload?: boolean }) => void this.#requestLogout(options))

    if (this.checkLogin(user.initialize)) await this.loadMainApp()
    hashHistory.start()
  }

  checkLogin(allowInitializing = false): boolean {
    const isSignedIn = (vl.user.id ?? 0) > 0 || (allowInitializing && Boolean(vl.user.initialize))
    runInAction(() => (vl.isInLoginPage = false))
    if (isSignedIn) return true
    if (vl.user.initialize && vl.router) {
      vl.router.home()
      return false
    }
    if (localStorage.getItem('sessionState') !== ESessionStateLoggedOut) {
      localStorage.setItem('sessionState', ESessionStateLoggedOut)
    }
    runInAction(() => (vl.isInLoginPage = true))
    if (hashHistory.started) publicRouter.login()
    return false
  }

  /** Whether the present user may see a screen. Others are sent where they belong. */
  checkAccess(allowedRoles?: string[], allowInitializing = false): boolean {
    if (!this.checkLogin(allowInitializing)) return false
    if (!allowedRoles || allowedRoles.includes(vl.userRole ?? '')) return true
    void vl.router?.navigate('#', { trigger: true })
    return false
  }

  /** Loads what only a signed-in user needs, once for the life of the page. */
  async loadMainApp(): Promise<VlAppMain | null> {
    this.#loading ??= import('./vlApp').then(({ vlApp }) => vlApp())
    try {
      this.mainApp = await this.#loading
      return this.mainApp
    } catch (error) {
      this.#loading = null
      trackError(error)
      pageEvents.fire('logout')
      return null
    }
  }

  #loggingOut: Promise<void> | null = null

  async #requestLogout({ reload = false } = {}) {
    const answer = mayLeave()
    if (answer !== true && !(await answer)) return
    this.#loggingOut ??= this.doLogout().finally(() => (this.#loggingOut = null))
    await this.#loggingOut
    if (!reload) return
    // The stores first put what the phone still holds into safety.
    await reqres.request<Promise<void>>('cache:settled')
    location.reload()
  }

  async doLogout() {
    if (getHeaderToken().token || getPersistentToken().token || getJwtToken()) {
      // The credentials are read at once, before they go below; nobody waits for the answer.
      request('logout').catch(() => undefined)
    }
    renewSessionMark()
    clearPersistentToken()
    removeCookie('headertoken')
    if (vl.user.id) localStorage.setItem('cacheUserId', String(vl.user.id))
    for (const key of removedAtLogout) localStorage.removeItem(key)
    localStorage.setItem('sessionState', ESessionStateLoggedOut)
    runInAction(() => {
      vl.userRole = null
      vl.user.clear({ doNotCache: true })
      vl.user.initialize = false
      vl.canBeDirtied = null
    })
    dirtyState.clear()
    if (this.mainApp) this.mainApp.makeLogout()
    else this.checkLogin()
    pageEvents.fire('logout:complete')
  }
}

export const vlAppContainer = new VlAppContainer()
