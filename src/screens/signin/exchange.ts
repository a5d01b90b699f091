import { now } from '../../common/clock'
import { endSession } from '../../common/endSession'
import { isQuotaError } from '../../common/errorReports'
import { pageEvents, reqres } from '../../common/events'
import { request, RequestError, type Answer } from '../../common/http'
import { isIOS } from '../../common/isMobile'
import { renewSessionMark, setSessionRefused } from '../../common/session'
import { storage } from '../../common/storage'
import {
  clearPersistentToken,
  storeHeaderToken,
  storeJwtToken,
  storePersistentToken,
} from '../../common/tokens'
import { storeSettings } from '../../model/settings/vlAppSettings'
import type { SignInAnswer } from '../../model/user/SignInAnswer'
import { regions } from '../../ui/regions'

export const LOGIN_TIMEOUT_LIMIT_MS = 45_000

/** Tells the back end that the sign-in comes from the phone app. */
const platform = 'VL/Phone'

export interface Credentials {
  username: string
  /** The PIN, or the expired one while it is being changed. */
  password: string
  newPassword?: string
}

/** The sign-in that is waiting for its answer. A new sign-in or cancelling aborts it. */
let underWay: AbortController | null = null

/** A refused request doesn't ask for the PIN while the user is already typing it or signing in. */
reqres.setHandler('login:isUnderWay', () => underWay !== null || regions.login !== null)
pageEvents.on('logout:complete', stopSignIn)

export function stopSignIn() {
  underWay?.abort()
  underWay = null
}

/** A proxy may answer in place of the back end, even with JSON. */
const isSignIn = (answer: Answer<Partial<SignInAnswer> | null>): answer is Answer<SignInAnswer> =>
  Boolean(answer.data?.userRole)

export async function postSignIn(
  { username, password, newPassword }: Credentials,
  version: string,
): Promise<Answer<SignInAnswer>> {
  stopSignIn()
  const own = (underWay = new AbortController())
  const time = now()
  try {
    const answer = await request<Partial<SignInAnswer> | null>('login', {
      method: 'POST',
      form: {
        username,
        password,
        clientTime: `${time},${new Date(time).getTimezoneOffset()}`,
        platform,
        rememberMe: '1',
        version,
        newPassword,
      },
      timeout: LOGIN_TIMEOUT_LIMIT_MS,
      credentials: 'signIn',
      signal: own.signal,
    })
    if (!isSignIn(answer)) throw new RequestError('parsererror', { status: answer.status, url: 'login' })
    return answer
  } finally {
    if (underWay === own) underWay = null
  }
}

/** Stores the session of the answer on this phone. */
export function storeSignIn({ data, headers }: Answer<SignInAnswer>) {
  renewSessionMark()
  localStorage.removeItem('jwtToken')
  clearPersistentToken()
  storeJwtToken(data)
  storeHeaderToken({ headers })
  storePersistentToken({ headers })
  localStorage.setItem('userRole', data.userRole)
  storeSettings(data.settings)
  localStorage.setItem('lastUserAuthId', String(data.userAuthId))
  if (data.version) localStorage.setItem('backendVersion', data.version)
  localStorage.setItem('user', data.user ? JSON.stringify(data.user) : 'initialize')
  setSessionRefused(false)
}

/** On iOS each sign-in ends the one before, but only now: until here the phone's requests still needed it. */
export function endEarlierSignIn() {
  if (!isIOS()) return
  // A browser's cookies already belong to the new sign-in, but the tokens in `localStorage` still to the earlier one.
  endSession({ headertoken: localStorage.getItem('token'), logintoken: localStorage.getItem('logintoken') })
  clearPersistentToken()
  localStorage.removeItem('token')
}

/** If the device has no room, deletes values that can be fetched again, but no unsent drafts, and tries again. */
export function withRoom(store: () => void) {
  try {
    store()
  } catch (error) {
    if (!isQuotaError(error)) throw error
    storage.clear()
    store()
  }
}
