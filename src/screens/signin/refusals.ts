import type { RequestError } from '../../common/http'
import type { TextKey } from '../../common/texts'
import { EHashMatchStateMismatch, type HashMatchState } from './offlineLogin'

/** Why a sign-in failed. */
export type Refusal =
  | 'timeout'
  | 'network'
  | 'server'
  | 'badCredentials'
  | 'clock'
  | 'tooManyAttempts'
  | 'unknown'
  | 'pinExpired'
  | 'weakPin'
  | 'samePin'
  | 'unsupportedVersion'

/** Reason codes of a refused sign-in. */
export const EXPIRED_CREDENTIALSPIN = '1001'
/** @public */
export const ILLEGAL_PASSWORD_WEAK = '2026'
const SAME_PASSWORD = '2028'
export const GENERAL_ERROR = '2000'

/** Whether the back end has judged the sign-in. If not, the typed PIN stays, so that OK sends it again. */
export const isAnswered = ({ status }: RequestError) =>
  status !== 0 && status !== 404 && !(status >= 500 && status <= 600)

export function refusalOf(error: RequestError, hashMatchState: HashMatchState): Refusal {
  if (!isAnswered(error)) {
    if (error.status >= 500) return 'server'
    if (hashMatchState === EHashMatchStateMismatch) return 'badCredentials'
    return error.statusText === 'timeout' ? 'timeout' : 'network'
  }
  const reasons = error.responseJSON?.errors ?? {}
  if (reasons[EXPIRED_CREDENTIALSPIN]) return 'pinExpired'
  if (ILLEGAL_PASSWORD_WEAK in reasons) return 'weakPin'
  if (SAME_PASSWORD in reasons) return 'samePin'
  const message = String(reasons[GENERAL_ERROR] ?? '')
  if (message === 'Bad credentials') return 'badCredentials'
  if (message === 'Too many attempts') return 'tooManyAttempts'
  if (message.includes('Device clock not in sync')) return 'clock'
  if (message.includes('Unsupported version')) return 'unsupportedVersion'
  return 'unknown'
}

/** The back end won't accept this PIN again, so it must no longer open the lock screen. */
export const endsOfflineLogin = (refusal: Refusal) =>
  ['pinExpired', 'weakPin', 'samePin', 'badCredentials', 'unsupportedVersion'].includes(refusal)

export const refusalTexts: Partial<Record<Refusal, TextKey>> = {
  timeout: 'login.timeout',
  network: 'general.network connection lost',
  server: 'general.unexpected error mobile',
  badCredentials: 'login.authentication failed mobile',
  clock: 'login.clock not in sync',
  tooManyAttempts: 'login.too many attempts',
  unknown: 'login.unknown error',
  weakPin: 'login.weak pin',
  samePin: 'errors.2028',
}
