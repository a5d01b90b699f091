import { runInAction } from 'mobx'
import { createElement } from 'react'
import { now, startTimer, stopTimer } from '../common/clock'
import { pageEvents, vent } from '../common/events'
import { vl } from '../common/vl'
import { deviceEvents } from '../platform/deviceEvents'
import { regions } from '../ui/regions'
import { screens } from './screens'

const minDelayBeforeLock = 10_000
const maxInactivityBeforeLock = 15 * 60 * 1000

/**
 * Turns the events of the phone's shell into events of the app, and is the only one that decides whether the lock
 * screen is shown. Others ask for it: "login:requestLockScreen", "login:requestOnlineLogin".
 */
export class DeviceBridge {
  #blockBackButton = false
  /** Requests still to be refused while the camera or dictation is, or has just been, open. */
  #lockScreenOverride = 0
  #inactivityTimer: unknown = null

  start() {
    vent.on('blockBackButton', (block: boolean) => (this.#blockBackButton = block))
    vent.on('login:requestOnlineLogin', () => void this.#tryShowLogin())
    vent.on('login:requestLockScreen', () => this.#requestLockScreen())
    vent.on('login:overrideLockScreen', () => (this.#lockScreenOverride = 2))
    vent.on('login:removeOverrideLockScreen', () => (this.#lockScreenOverride = 0))
    pageEvents.on('global:blur', () => localStorage.setItem('lastSuspendTime', String(now())))
    for (const event of ['keyup', 'touchstart', 'click']) {
      document.addEventListener(event, () => this.#restartInactivityTimer(), { capture: true, passive: true })
    }

    deviceEvents.on('backbutton', () => {
      if (!this.#blockBackButton) history.back()
      vent.fire('device:backbutton')
    })
    deviceEvents.on('menubutton', () => vent.fire('device:menubutton'))
    deviceEvents.on('orientationchange', () =>
      vent.fire('device:orientationchange', screen.orientation?.angle ?? 0),
    )
    deviceEvents.on('moveTo', () => vent.fire('device:moveTo'))
    deviceEvents.on('resume', () => {
      vent.fire('login:requestLockScreen')
      vent.fire('global:focus')
      pageEvents.fire('global:focus')
    })
    deviceEvents.on('pause', () => {
      vent.fire('global:blur')
      pageEvents.fire('global:blur')
    })
  }

  #restartInactivityTimer() {
    stopTimer(this.#inactivityTimer)
    this.#inactivityTimer = startTimer(() => vent.fire('login:requestLockScreen'), maxInactivityBeforeLock)
  }

  #requestLockScreen() {
    const suspended = localStorage.getItem('lastSuspendTime')
    const isRested = !suspended || now() - Number(suspended) > minDelayBeforeLock
    if (isRested && this.#lockScreenOverride <= 0 && vl.user.get('username')) {
      void this.#tryShowLogin()
      return
    }
    if (this.#lockScreenOverride > 0) this.#lockScreenOverride--
    vent.fire('login:lockScreenRequestRejected')
  }

  async #tryShowLogin() {
    if (regions.login) return
    // The place is taken at once: a second request must not make a second screen while this one loads.
    runInAction(() => (regions.login = createElement('div')))
    const { default: SignIn } = await screens.signIn!()
    const close = () => runInAction(() => (regions.login = null))
    runInAction(() => (regions.login = createElement(SignIn, { returnLockscreen: true, onClose: close })))
    vent.fire('login:lockScreenActive')
  }
}

export const deviceBridge = new DeviceBridge()
