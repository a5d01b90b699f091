import { observable, runInAction } from 'mobx'
import { startTimer, stopTimer } from '../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { dirtyState } from '../common/dirty'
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
import { goToPhone, isPhoneSession } from './phoneSession'

const period = TIME_SECOND
/** The user is warned this long before the session ends. */
const warningTime = 2 * TIME_MINUTE

const sessionState = () => localStorage.getItem('sessionState')
const setSessionState = (state: string) => localStorage.setItem('sessionState', state)

/**
 * Compares the page once a second with the session that all tabs of the browser share: follows the sign-ins and
 * sign-outs of the others, and warns before the session ends.
 */
export class SessionTimer {
  /** Whether the warning is open, and what it says. */
  readonly warning = observable({ isOpen: false, minutes: 0, seconds: 0 })
  #timer: unknown = null
  #hasFollowedLogin = false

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

  /** A window in the background warns nobody, but what it shows can still be read: it waits for the end alone. */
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
    // The phone page has signed in beside this one.
    if (!vl.phoneApp && isPhoneSession()) return goToPhone()
    if (vl.isInLoginPage) {
      if (sessionState() === ESessionStateLoggedOut || this.#hasFollowedLogin) return
      this.#hasFollowedLogin = true
      pageEvents.fire('login')
      return
    }
    this.#hasFollowedLogin = false
    if (sessionState() === ESessionStateLoggedOut) pageEvents.fire('logout')
    // Another tab has signed somebody else in. Below the lock screen that happens here too.
    else if (isOthersSession() && !regions.login) {
      dirtyState.drop()
      location.reload()
    }
    // Such a phone is opened by its PIN, also without a session.
    else if (!localStorage.getItem('sessionHash')) this.#watchEnd()
  }

  /** However the warning goes, no tab shows it again. */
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

    // With a login token the session begins anew by itself; an end that can't be read is none.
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
