import { makeAutoObservable, observable, observableRef, reaction, runInAction } from 'mobx'
import { startTimer } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { trackErrorMsg, trackPouchError } from '../../common/errorReports'
import { pageEvents, reqres, vent } from '../../common/events'
import { isAbort, RequestError, type Answer } from '../../common/http'
import { hasLiveSession, setSessionRefused } from '../../common/session'
import { t, type TextKey } from '../../common/texts'
import { vl } from '../../common/vl'
import type { SignInAnswer } from '../../model/user/SignInAnswer'
import { track, trackLogin } from '../../platform/analytics'
import { trackError } from '../../platform/crashReports'
import { hideWarning, showWarning } from '../../ui/toasts'
import {
  companyCode,
  defaultCompanyCode,
  isDefaultCode,
  rootOfCompanyCode,
  storeCompanyCode,
} from './companyCode'
import {
  endEarlierSignIn,
  LOGIN_TIMEOUT_LIMIT_MS,
  postSignIn,
  stopSignIn,
  storeSignIn,
  withRoom,
  type Credentials,
} from './exchange'
import {
  createOfflineLogin,
  EHashMatchStateExpired,
  EHashMatchStateMatching,
  EHashMatchStateMismatch,
  EHashMatchStateUndefined,
  testOfflineLogin,
  type HashMatchState,
} from './offlineLogin'
import { PinEntry } from './PinEntry'
import { endsOfflineLogin, isAnswered, refusalOf, refusalTexts, type Refusal } from './refusals'
import { rememberedUsers, rememberUser } from './rememberedUsers'

export interface Message {
  kind: 'error' | 'warning' | 'success' | 'info'
  text: TextKey
}

interface Options {
  version: string
  /** A user is signed in and only has to confirm it with the PIN. */
  returnLockscreen?: boolean
  /** Called when the lock screen may close. */
  onClose?: () => void
}

/** How long a phone sends nothing after it was unlocked while the back end had an error. */
const restAfterTrouble = 30 * TIME_SECOND

/** One press of OK, until its answer. */
interface Attempt extends Credentials {
  hashMatchState: HashMatchState
  userChanged: boolean
}

/** The refusal of a PIN that had already opened the lock screen. The lock screen shows it when it returns. */
const lateRefusal = observable.box<{ error: RequestError; attempt: Attempt } | null>(null, { deep: false })

/** Signs in with a PIN: online, or on the lock screen at once if the PIN is that of the last online sign-in. */
export class LoginNumpad {
  readonly entry = new PinEntry()
  username = ''
  message: Message | null = null
  isLoading = false
  failedAttempts = 0
  /** The PIN has expired or the new one was refused: the user types a new one twice, until a sign-in succeeds. */
  expiredPassword = false
  areNewPinsDifferent = false
  isVersionUnsupported = false
  /** Nobody had signed in on this phone when the screen was opened. */
  readonly #isFirstUse = !rememberedUsers().length
  readonly #options: Options
  #code = companyCode()
  /** The expired PIN, sent with the new one. */
  #loginPass = ''
  #attempt: Attempt | null = null
  #isClosed = false

  constructor(options: Options) {
    this.#options = options
    makeAutoObservable(this, { entry: false, message: observableRef, watchLateRefusals: false })
  }

  get prompt(): TextKey {
    if (!this.expiredPassword) return 'login.inputPin'
    return this.entry.newPin ? 'login.inputPinConfirm' : 'login.inputNewPin'
  }

  /** Sets the company code for the next press of OK. */
  setBackend(code: string) {
    this.#code = code
  }

  refreshData(username: string) {
    // Otherwise the phone could open for the earlier user while the new one's name is shown.
    if (this.isLoading) this.cancelLogin()
    this.username = username
    this.expiredPassword = false
    this.entry.startOver()
  }

  setMessage(message: Message | null) {
    this.message = message
  }

  clear() {
    this.entry.clear()
    this.message = null
  }

  /** Handles a press of OK. */
  async login() {
    const { entry, username } = this
    if (this.isLoading || !entry.shown.includes('*')) return
    if (this.expiredPassword) {
      const result = entry.takeNewPin()
      this.areNewPinsDifferent = result === 'different'
      if (result !== 'equal') return
    }
    const { pin } = entry
    const userChanged = vl.user?.get('username') !== username
    this.message = null
    if (!this.#checkAndSetBackend()) return
    if (!username) {
      this.message = { kind: 'error', text: 'login.enter username' }
      trackErrorMsg('Mobile login username missing', { passwordLen: 'not empty' })
      return
    }

    const attempt: Attempt = {
      username,
      ...(this.expiredPassword ? { password: this.#loginPass, newPassword: pin } : { password: pin }),
      userChanged,
      // Behind the lock screen are the records of the page's own user.
      hashMatchState:
        this.#options.returnLockscreen && !userChanged
          ? testOfflineLogin(username, pin)
          : EHashMatchStateUndefined,
    }
    this.#attempt = attempt
    this.isLoading = true
    const answered = this.#exchange(attempt)
    if (attempt.hashMatchState === EHashMatchStateMatching) {
      pageEvents.fire('login:offlineLogin')
      vent.fire('login:offlineLogin')
      this.#close()
    }
    await answered
  }

  cancelLogin() {
    stopSignIn()
    this.#attempt = null
    this.isLoading = false
    this.entry.clear()
  }

  /** Shows why the PIN that opened the last lock screen was refused. The returned function stops listening. */
  watchLateRefusals() {
    return reaction(
      () => lateRefusal.get(),
      (refused) => {
        if (!refused) return
        lateRefusal.set(null)
        if (this.isLoading) return
        this.refreshData(refused.attempt.username)
        this.#loginFailed(refused.error, { ...refused.attempt, hashMatchState: EHashMatchStateUndefined })
      },
      { fireImmediately: true },
    )
  }

  #close() {
    // A late answer must not close a lock screen that was opened since.
    if (!this.#isClosed) this.#options.onClose?.()
    this.#isClosed = true
  }

  /** Applies the company code. A different one first clears localStorage. */
  #checkAndSetBackend() {
    const code = this.#code || defaultCompanyCode
    const root = rootOfCompanyCode(code)
    if (!root) {
      this.message = { kind: 'error', text: 'login.backend not resolved' }
      return false
    }
    if (code !== localStorage.getItem('backendName')) localStorage.clear()
    storeCompanyCode(code, root)
    return true
  }

  async #exchange(attempt: Attempt) {
    const cleaned = cleanCache()
    try {
      const answer = await postSignIn(attempt, this.#options.version)
      await cleaned
      if (this.#attempt === attempt) runInAction(() => this.#loginSuccess(answer, attempt))
    } catch (error) {
      if (this.#attempt !== attempt || isAbort(error)) return
      runInAction(() => {
        if (error instanceof RequestError) this.#loginFailed(error, attempt)
        else this.#failUnexpectedly(error, attempt)
      })
    }
  }

  #loginSuccess(answer: Answer<SignInAnswer>, attempt: Attempt) {
    const { user, userRole, googleAnalyticsId } = answer.data
    const { username, password, newPassword = password, userChanged } = attempt
    const { returnLockscreen } = this.#options
    endEarlierSignIn()
    withRoom(() => {
      storeSignIn(answer)
      // The lock screen uses the name in the user record, whatever was typed here.
      createOfflineLogin(user?.username || username, newPassword)
      if (!returnLockscreen || userChanged) rememberUser(username)
    })
    this.failedAttempts = 0
    hideWarning(t('login.clock not in sync'))
    if (googleAnalyticsId) trackLogin(user, googleAnalyticsId)
    track('login', 'login', { success: true })

    if (!returnLockscreen) {
      pageEvents.fire('login')
    } else if (!userChanged) {
      vl.userRole = userRole
      if (user) vl.user.set(user as object, { doNotCache: true })
      this.#close()
      vent.fire('login:onlineRestored')
    } else {
      // The lock screen covers the earlier user's records until they are gone.
      const stop = vent.on('login', () => {
        stop()
        this.#close()
        vent.fire('login:onlineRestored')
      })
      pageEvents.fire('login')
    }
  }

  #loginFailed(error: RequestError, attempt: Attempt) {
    const refusal = refusalOf(error, attempt.hashMatchState)
    if (attempt.hashMatchState === EHashMatchStateMatching) {
      this.#returnToLockScreen(refusal, error, attempt)
      return
    }
    this.isLoading = false
    this.failedAttempts++
    if (isAnswered(error)) this.entry.clear()
    if (['pinExpired', 'weakPin', 'samePin'].includes(refusal)) {
      this.expiredPassword = true
      this.areNewPinsDifferent = false
      this.#loginPass = attempt.password
      this.entry.startOver()
    }
    this.isVersionUnsupported = refusal === 'unsupportedVersion'
    const text = refusalTexts[refusal]
    const mayLackCode = this.#isFirstUse && isDefaultCode(this.#code) && this.failedAttempts >= 3
    if (refusal === 'badCredentials' && mayLackCode)
      this.message = { kind: 'warning', text: 'login.remembered company code' }
    else if (text) this.message = { kind: 'error', text }
    reportRefusal(refusal, error, attempt.hashMatchState)
  }

  /**
   * Handles a failed sign-in whose PIN has already opened the lock screen. The carer keeps working if there was no
   * answer, or if the refusal isn't about the PIN and the earlier session is still valid.
   */
  #returnToLockScreen(refusal: Refusal, error: RequestError, attempt: Attempt) {
    // No network, or a proxy's page in place of an answer. Once there is network again, the next request shows whether the
    // earlier session is still valid.
    if (error.status === 0 || error.statusText === 'parsererror') return setSessionRefused(false)
    // Reasons come as JSON: this is a proxy, or a back end in trouble. It could refuse the session at once, which would
    // bring the lock screen back.
    if (!isAnswered(error) || !error.responseJSON) {
      startTimer(() => setSessionRefused(false), restAfterTrouble)
      return
    }
    // The carer keeps working, and everything recorded would get a wrong time.
    if (refusal === 'clock') showWarning(t('login.clock not in sync'))
    const isFinal = endsOfflineLogin(refusal)
    if (!isFinal && hasLiveSession()) return
    if (isFinal) localStorage.removeItem('sessionHash')
    setSessionRefused(true)
    lateRefusal.set({ error, attempt })
    vent.fire('login:requestOnlineLogin')
  }

  /** The answer could not be stored or used. */
  #failUnexpectedly(error: unknown, { userChanged }: Attempt) {
    trackError(error)
    // The credentials may already be those of the next carer, who must not report the work of the one before.
    setSessionRefused(userChanged)
    this.isLoading = false
    this.message = { kind: 'error', text: 'general.unexpected error mobile' }
  }
}

function reportRefusal(
  refusal: Refusal,
  { status, statusText, responseText }: RequestError,
  state: HashMatchState,
) {
  if (state === EHashMatchStateExpired) track('login', 'hashCodeExpired')
  if (state === EHashMatchStateMismatch) track('login', 'hashCodeMismatch')
  if (refusal === 'timeout') track('login', 'timeoutError', { timeoutLimit: LOGIN_TIMEOUT_LIMIT_MS })
  if (refusal !== 'unknown') return
  // The answer to a successful sign-in may contain tokens, so don't report it when it can't be read.
  const reason = statusText === 'error' ? responseText : ''
  track('login', 'unknownError', { responseText: reason, status, textStatus: statusText })
  trackErrorMsg(`Login unknown error: ${status}`, { responseText: reason })
}

/** Cleans the cache at each sign-in, if its code is there already. A failure never stops the sign-in. */
async function cleanCache() {
  try {
    await reqres.request('cache:clean')
  } catch (error) {
    trackPouchError('Cache cleanup failed! Resuming login anyway: ', error)
  }
}
