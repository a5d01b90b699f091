import { now } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { trackErrorMsg } from '../../common/errorReports'
import { ESessionStateLoggedIn } from '../../common/session'
import { createHash } from '../../common/tokens'
import { track } from '../../platform/analytics'

/** How long after an online sign-in the same PIN opens the lock screen without the back end. */
export const OFFLINE_LOGIN_TIMEOUT = TIME_DAY

export const EHashMatchStateUndefined = 'HASH_UNDEFINED'
export const EHashMatchStateMatching = 'HASH_MATCHING'
export const EHashMatchStateExpired = 'HASH_EXPIRED'
export const EHashMatchStateMismatch = 'HASH_MISMATCH'

export type HashMatchState =
  | typeof EHashMatchStateUndefined
  | typeof EHashMatchStateMatching
  | typeof EHashMatchStateExpired
  | typeof EHashMatchStateMismatch

/** Stores a digest of the current PIN. */
export function createOfflineLogin(username: string, pin: string) {
  localStorage.setItem('sessionHash', createHash(username, pin))
  localStorage.setItem('sessionValid', String(now()))
}

/** Whether the PIN is the one of the last online sign-in. */
export function testOfflineLogin(username: string, pin: string): HashMatchState {
  const hash = localStorage.getItem('sessionHash')
  const signedInAt = localStorage.getItem('sessionValid')
  if (!hash || !signedInAt) return EHashMatchStateUndefined
  if (Number.parseInt(signedInAt, 10) < now() - OFFLINE_LOGIN_TIMEOUT) return EHashMatchStateExpired
  if (createHash(username, pin) === hash) {
    localStorage.setItem('sessionState', ESessionStateLoggedIn)
    track('login', 'offlineLogin', { success: true })
    return EHashMatchStateMatching
  }
  if (hash.length < 10) {
    trackErrorMsg('Offline login failed: Hash mismatching', {
      username,
      passwordLen: pin ? 'not empty' : 'empty',
    })
  }
  return EHashMatchStateMismatch
}
