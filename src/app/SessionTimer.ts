import { observable, runInAction } from 'mobx'
import { startTimer, stopTimer } from '../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { pageEvents } from '../common/events'
import {
  ESessionStateLoggedIn,
  ESessionStateLoggedOut,
  ESessionStateSessionExpiring,
  ESessionStateSessionExpiringAcknowledged,
} from '../common/session'
import { isOthersSession } from '../common/signedIn'
import { getPersistentToken, tokenExpirationTimeMs } from '../common/tokens'
import { vl } from '../common/vl'
import { regions } from '../ui/regions'
import { clearAll } from '../ui/toasts'
import { reloadCovered } from './coveredPage'
import { goToPhone, isPhoneSession } from './phoneSession'

const period = TIME_SECOND
/** How long before the end of the session the user is warned. */
const warningTime = 2 * TIME_MINUTE

const sessionState = () => localStorage.getItem('sessionState')
const setSessionState = (state: string) => localStorage.setItem('sessionState', state)

/**
 * Compares the page once a second with the session that all tabs of the browser share. It follows sign-ins and
 * sign-outs in other tabs, and warns before the session ends.
 */
export class SessionTimer {
  /** Whether the warning is open, and what it says. */
  readonly warning = observable({ isOpen: false, minutes: 0, seconds: 0 })
  #timer: unknown = null

  start() {
    this.stop()
    this.#timer = startTimer(() => {
      this.start()
      this.tick()
    }, period)
  }

  stop() {
    stopTimer(this.#timer)
  }

  /** A window in the background shows no warning. Others could still read it, so it signs out when the session ends. */
  rest() {
    this.stop()
    this.#timer = startTimer(
      () => {
        this.rest()
        this.tick()
      },
      Math.max(tokenExpirationTimeMs() || 0, period),
    )
  }

  tick() {
    // The user has signed in to the phone app in another tab.
    if (!vl.phoneApp && isPhoneSession()) {
      // Another tick would begin the change of page anew.
      this.stop()
      return goToPhone()
    }
    if (vl.isInLoginPage) return this.#followSignIn()
    // A sign-out would also end the session of somebody else who is just signing in in another tab.
    if (sessionState() === ESessionStateLoggedOut && !isOthersSession()) return pageEvents.fire('logout')
    // What is behind the lock screen waits for its own user.
    if (regions.login) return
    if (isOthersSession()) return reloadCovered()
    // A phone with this hash is unlocked by its PIN, even without a session.
    if (!localStorage.getItem('sessionHash')) this.#watchEnd()
  }

  /** Ends the sign-in on this page if another tab has signed in. */
  #followSignIn() {
    const state = sessionState()
    // On the phone, a new company code removes the state.
    if (state === null || state === ESessionStateLoggedOut) return
    // Only a new page asks for the PIN if the other tab is locked.
    if (!regions.login) reloadCovered()
    // What is behind the sign-in waits for its own user.
    else if (!isOthersSession()) pageEvents.fire('login')
  }

  /** Closes the warning, however the user has answered it. No other tab shows it again. */
  closeWarning() {
    if (!this.warning.isOpen) return
    this.#warn({ isOpen: false })
    if (sessionState() === ESessionStateSessionExpiring)
      setSessionState(ESessionStateSessionExpiringAcknowledged)
  }

  #warn(values: Partial<SessionTimer['warning']>) {
    runInAction(() => Object.assign(this.warning, values))
  }

  #watchEnd() {
    const left = tokenExpirationTimeMs()
    const secondsLeft = Math.max(0, Math.trunc(left / 1000)) || 0
    this.#warn({ minutes: Math.trunc(secondsLeft / 60), seconds: secondsLeft % 60 })

    // A login token renews the session by itself. If the end can't be read, there is none.
    if (getPersistentToken().token || !(left < warningTime)) {
      this.closeWarning()
      if (sessionState() !== ESessionStateLoggedIn) setSessionState(ESessionStateLoggedIn)
    } else if (left <= 0) {
      setSessionState(ESessionStateLoggedOut)
      if (!this.warning.isOpen) return
      this.#warn({ isOpen: false })
      clearAll()
      pageEvents.fire('logout')
    } else if (sessionState() === ESessionStateLoggedIn) {
      setSessionState(ESessionStateSessionExpiring)
    } else if (sessionState() === ESessionStateSessionExpiring) {
      this.#warn({ isOpen: true })
    }
  }
}

export const sessionTimer = new SessionTimer()
