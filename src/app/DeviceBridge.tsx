import { now, startTimer, stopTimer } from '../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { pageEvents, reqres, vent } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { vl } from '../common/vl'
import { deviceEvents } from '../platform/deviceEvents'
import { regions } from '../ui/regions'
import { closeLockScreen, openLockScreen } from './LockScreen'

declare module '../common/events' {
  interface Events {
    blockBackButton: [block: boolean]
    'login:requestLockScreen': []
    'login:overrideLockScreen': []
    'login:removeOverrideLockScreen': []
    'device:backbutton': []
    'device:menubutton': []
    'device:orientationchange': [angle: number]
    'device:moveTo': []
  }
}

/** A request to lock is refused this soon after the user has left the app: they have only looked away. @public */
export const minDelayBeforeLock = 10 * TIME_SECOND
export const maxInactivityBeforeLock = 15 * TIME_MINUTE

/**
 * Turns the events of the phone's shell into events of the app. It alone decides whether the lock screen shows; others
 * ask for it with "login:requestLockScreen" or "login:requestOnlineLogin".
 */
export class DeviceBridge {
  #blockBackButton = false
  /** How many more lock requests to refuse, because the camera or dictation is open or has just been. */
  #lockScreenOverride = 0
  #inactivityTimer: unknown = null

  start() {
    vent.on('blockBackButton', (block: boolean) => (this.#blockBackButton = block))
    vent.on('login:requestOnlineLogin', () => {
      // A sign-in that is in progress reports by itself how it ends.
      if (!reqres.request('login:isUnderWay')) this.#tryShowLogin()
    })
    vent.on('login:requestLockScreen', () => this.#requestLockScreen())
    reqres.setHandler('login:isLocked', () => regions.login !== null)
    vent.on('login:overrideLockScreen', () => (this.#lockScreenOverride = 2))
    vent.on('login:removeOverrideLockScreen', () => (this.#lockScreenOverride = 0))
    pageEvents.on('global:blur', () => {
      // A phone that was left a moment ago starts unlocked, so don't store the time of a locked one. Until the page has
      // started, nobody knows whether it is locked.
      if (hashHistory.started && !regions.login) localStorage.setItem('lastSuspendTime', String(now()))
    })
    pageEvents.on('logout:complete', closeLockScreen)
    for (const event of ['keyup', 'touchstart', 'click']) {
      document.addEventListener(event, () => this.#restartInactivityTimer(), { capture: true, passive: true })
    }
    // A reloaded page is unlocked without a touch.
    this.#restartInactivityTimer()

    // Behind the lock screen, the open screen stays, with everything typed into it.
    const isCovered = () => this.#blockBackButton || regions.login !== null
    deviceEvents.on('backbutton', () => {
      if (!isCovered()) history.back()
      vent.fire('device:backbutton')
    })
    // Without a shell, the browser has gone back already.
    hashHistory.takeBack = () => {
      if (!isCovered()) return false
      vent.fire('device:backbutton')
      return true
    }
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
    // Of two windows next to each other, neither is ever hidden, so the focus counts too.
    window.addEventListener('focus', () => vent.fire('global:focus'))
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
    // In both directions, because the phone's clock may have been set back.
    const isRested = !suspended || Math.abs(now() - Number(suspended)) > minDelayBeforeLock
    if (isRested && this.#lockScreenOverride <= 0 && vl.user.get('username')) {
      this.#tryShowLogin()
      return
    }
    if (this.#lockScreenOverride > 0) this.#lockScreenOverride--
    vent.fire('login:lockScreenRequestRejected')
  }

  #tryShowLogin() {
    if (regions.login) return
    localStorage.removeItem('lastSuspendTime')
    openLockScreen()
    vent.fire('login:lockScreenActive')
  }
}

export const deviceBridge = new DeviceBridge()
