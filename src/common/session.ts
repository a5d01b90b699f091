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

export function renewSessionMark() {
  localStorage.setItem('sessionMark', `${now()}-${Math.random().toString(36).slice(2, 10)}`)
}
