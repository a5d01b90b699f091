import { runInAction } from 'mobx'
import { removeCookie } from '../common/cookies'
import { dirtyState } from '../common/dirty'
import { endSession } from '../common/endSession'
import { pageEvents, reqres, vent } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { mayLeave } from '../common/navigation/leaving'
import { ESessionStateLoggedOut, renewSessionMark, sessionMark } from '../common/session'
import { storage } from '../common/storage'
import { t } from '../common/texts'
import { clearPersistentToken } from '../common/tokens'
import { vl, type Vl } from '../common/vl'
import { User } from '../model/user/User'
import { trackLogin } from '../platform/analytics'
import { trackError } from '../platform/crashReports'
import { showError } from '../ui/toasts'
import { checkLogin } from './access'
import { coverPage, isPageCovered, uncoverPage } from './coveredPage'
import { isReloading } from './missingCode'
import type { VlAppMain } from './vlApp'

declare module '../common/vl' {
  interface Vl {
    /** The signed-in user, or an empty record if nobody is signed in. It is always the same object. */
    user: User & { initialize?: boolean }
    /** True while the user has to sign in. */
    isInLoginPage: boolean
    doLogout: () => void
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

/** The user whom the last sign-in has stored on this device. */
function storedUser() {
  const user: Vl['user'] = new User()
  const stored = localStorage.getItem('user')
  user.initialize = stored === 'initialize'
  if (!stored || user.initialize) return user
  try {
    user.set(JSON.parse(stored) as object)
    trackLogin(user.toJSON())
  } catch (error) {
    trackError(error, { user: stored })
  }
  return user
}

/** Removes everything on this device that could reopen the session. */
function forgetSession() {
  endSession()
  renewSessionMark()
  clearPersistentToken()
  removeCookie('headertoken')
  for (const key of removedAtLogout) localStorage.removeItem(key)
  localStorage.setItem('sessionState', ESessionStateLoggedOut)
}

/** Loads the code that only signed-in users need. */
export type LoadApp = () => Promise<{ vlApp: () => VlAppMain }>

/** Manages the signed-in state of the page: restores it at the start, completes sign-ins, carries out sign-outs. @public */
export class VlAppContainer {
  mainApp: VlAppMain | null = null
  #loading: Promise<VlAppMain> | null = null
  #loadApp!: LoadApp
  #isSigningOut = false

  /** Throws if the code for signed-in users can't be loaded. The session stays for the next attempt. */
  async start(loadApp: LoadApp) {
    this.#loadApp = loadApp
    runInAction(() => {
      vl.user = storedUser()
      vl.userRole = localStorage.getItem('userRole')
      vl.doLogout = () => this.doLogout()
    })

    pageEvents.on('login', () => void this.#completeLogin())
    pageEvents.on('login:offlineLogin', () => this.mainApp?.refreshUrl({ staysOpen: true }))
    pageEvents.on('logout', (options?: { reload?: boolean }) => this.#requestLogout(options))
    if (!vl.phoneApp) this.#followFocus()

    const isInterrupted = localStorage.getItem('sessionState') === ESessionStateLoggedOut
    if (checkLogin(vl.user.initialize)) this.mainApp = await this.loadMainApp()
    hashHistory.start()
    // A reload has interrupted the sign-in.
    if (isInterrupted) await this.mainApp?.makeLogin()
  }

  /** Starts the part for signed-in users, once per page. */
  loadMainApp(): Promise<VlAppMain> {
    this.#loading ??= this.#loadApp()
      // That attempt may only have joined an earlier one, from before the network was back.
      .catch(() => this.#loadApp())
      .then(
        ({ vlApp }) => vlApp(),
        (error) => {
          this.#loading = null
          throw error
        },
      )
    return this.#loading
  }

  async #completeLogin() {
    if (isPageCovered()) return uncoverPage()
    try {
      this.mainApp = await this.loadMainApp()
      await this.mainApp.makeLogin()
    } catch (error) {
      trackError(error)
      // The sign-in continues on the new page.
      if (await isReloading()) return
      // Show this after the sign-out, which clears all toasts.
      const stop = pageEvents.on('logout:complete', () => {
        stop()
        showError(t('login.login failed'))
      })
      pageEvents.fire('logout')
    }
  }

  /** Signs the user out. After a refused session the page also reloads, so that nothing of it stays. */
  #requestLogout({ reload = false } = {}) {
    // Nobody is signed in, so a reload would only lead to the same refusal.
    if (reload && vl.isInLoginPage) return
    // Otherwise the session was refused, has run out, or has ended in another tab.
    const isWished = !reload && localStorage.getItem('sessionState') !== ESessionStateLoggedOut
    if (!isWished && vl.dirty && !vl.phoneApp) {
      forgetSession()
      return coverPage()
    }
    if (this.#isSigningOut) return
    this.#isSigningOut = true
    void this.#askAndLogout(isWished, reload).finally(() => (this.#isSigningOut = false))
  }

  async #askAndLogout(isWished: boolean, reload: boolean) {
    const mark = sessionMark()
    if (!(await mayLeave())) return
    if (mark !== sessionMark()) {
      // Another tab has ended this session in the meantime. It may have started the next one, which must not end here.
      dirtyState.drop()
      location.reload()
      return
    }
    this.doLogout()
    if (isWished) storage.forgetDrafts()
    if (!reload) return
    // The caches first secure what the phone still holds.
    await reqres.request('cache:settled')
    location.reload()
  }

  doLogout() {
    forgetSession()
    runInAction(() => {
      vl.userRole = null
      vl.user.clear({ doNotCache: true })
      vl.user.initialize = false
    })
    if (this.mainApp) this.mainApp.makeLogout()
    else checkLogin()
    pageEvents.fire('logout:complete')
  }

  /** The phone uses the shell's pause and resume events instead. */
  #followFocus() {
    for (const event of ['focus', 'blur'] as const) {
      window.addEventListener(event, () => {
        pageEvents.fire(`global:${event}`)
        vent.fire(`global:${event}`)
      })
    }
  }
}

export const vlAppContainer = new VlAppContainer()
