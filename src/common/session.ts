import { now } from './clock'

export const ESessionStateLoggedOut = 'LOGGED_OUT'
export const ESessionStateLoggedIn = 'LOGGED_IN'
export const ESessionStateSessionExpiring = 'SESSION_EXPIRING'
export const ESessionStateSessionExpiringAcknowledged = 'SESSION_EXPIRING_ACKNOWLEDGED'

/**
 * Identifies the session, in all tabs. If a request was sent in another session, its answer brings no credentials into
 * this one, and its refusal doesn't end it.
 */
export const sessionMark = () => localStorage.getItem('sessionMark') ?? ''

/** A unique text. */
export const makeMark = () => `${now()}-${Math.random().toString(36).slice(2, 10)}`

export const renewSessionMark = () => localStorage.setItem('sessionMark', makeMark())

let isRefused = false

/**
 * Call this when the back end has refused the session, and again after a new sign-in. In between, the phone doesn't
 * send what is waiting, because it would only be refused again.
 */
export function setSessionRefused(refused: boolean) {
  isRefused = refused
}

/** Whether a user is signed in whose session the back end has not refused. */
export const hasLiveSession = () => !isRefused && Boolean(localStorage.getItem('user'))
