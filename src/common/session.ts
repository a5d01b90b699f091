import { now } from './clock'

export const ESessionStateLoggedOut = 'LOGGED_OUT'
export const ESessionStateLoggedIn = 'LOGGED_IN'
export const ESessionStateSessionExpiring = 'SESSION_EXPIRING'
export const ESessionStateSessionExpiringAcknowledged = 'SESSION_EXPIRING_ACKNOWLEDGED'

/**
 * Each session has a mark of its own, known to all tabs: an answer to a request that was sent under another mark
 * brings no credentials into this session, and its refusal doesn't end it.
 */
export const sessionMark = () => localStorage.getItem('sessionMark') ?? ''

/** A text that nobody has made before. */
export const makeMark = () => `${now()}-${Math.random().toString(36).slice(2, 10)}`

export const renewSessionMark = () => localStorage.setItem('sessionMark', makeMark())

let isRefused = false

/**
 * Told when the back end has refused the session, and when a sign-in has ended that. What waits on the phone is not
 * sent in between: it would only be refused again.
 */
export function setSessionRefused(refused: boolean) {
  isRefused = refused
}

/** Whether somebody is signed in whose session the back end has not refused. */
export const hasLiveSession = () => !isRefused && Boolean(localStorage.getItem('user'))
