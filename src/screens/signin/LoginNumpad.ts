import { makeAutoObservable, observable, observableRef, reaction, runInAction } from 'mobx'
import { startTimer } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { trackErrorMsg, trackPouchError } from '../../common/errorReports'
import { pageEvents, vent } from '../../common/events'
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
  /** Somebody is signed in and only has to show that the phone is in the right hands. */
  returnLockscreen?: boolean
  /** The lock screen may go. */
  onClose?: () => void
}

/** How long a phone that was opened without the back end's word sends nothing. */
const restAfterTrouble = 30 * TIME_SECOND

/** One press of OK, to its answer. */
interface Attempt extends Credentials {
  hashMatchState: HashMatchState
  userChanged: boolean
}

/** The refusal of a PIN that had already opened the lock screen; the lock screen that returns tells it. */
const lateRefusal = observable.box<{ error: RequestError; attempt: Attempt } | null>(null, { deep: false })

/** Signs in with a PIN: online, or on the lock screen at once by the digest of the last online sign-in. */
export class LoginNumpad {
  readonly entry = new PinEntry()
  username = ''
  message: Message | null = null
  isLoading = false
  failedAttempts = 0
  /** The PIN has expired or the new one was too weak: a new one is typed, twice, until a sign-in succeeds. */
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
    // Else the phone would open for the one while the other's name is shown.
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

  /** The press of OK. */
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
      hashMatchState: this.#options.returnLockscreen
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

  /** Tells why the PIN that opened the last lock screen was refused. The answer ends the listening. */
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
    // An answer that comes late must not open a lock screen shown since.
    if (!this.#isClosed) this.#options.onClose?.()
    this.#isClosed = true
  }

  /** Puts the company code into force. Another organisation begins with an empty phone. */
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
        else this.#failUnexpectedly(error)
      })
    }
  }

  #loginSuccess(answer: Answer<SignInAnswer>, attempt: Attempt) {
    const { user, userRole, googleAnalyticsId } = answer.data
    const { username, password, newPassword = password, userChanged, hashMatchState } = attempt
    const { returnLockscreen } = this.#options
    endEarlierSignIn()
    withRoom(() => {
      storeSignIn(answer)
      // The lock screen knows people by the name in their record, whatever they typed here.
      createOfflineLogin(user?.username || username, newPassword)
      if (!returnLockscreen || userChanged) rememberUser(username)
    })
    this.failedAttempts = 0
    hideWarning(t('login.clock not in sync'))
    if (googleAnalyticsId) trackLogin(user, googleAnalyticsId)
    track('login', 'login', { success: true })

    if (!returnLockscreen) {
      pageEvents.fire('login')
    } else if (!userChanged || hashMatchState === EHashMatchStateMatching) {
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
    // The digest is that of the earlier user's PIN: of another one's it says nothing.
    const refusal = refusalOf(error, attempt.userChanged ? EHashMatchStateUndefined : attempt.hashMatchState)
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
   * The PIN has opened the lock screen, but the back end refuses it. Without an answer the carer just works on offline;
   * so they do when the refusal is not about the PIN and the earlier session still lives.
   */
  #returnToLockScreen(refusal: Refusal, error: RequestError, attempt: Attempt) {
    const isFinal = endsOfflineLogin(refusal)
    // Once there is network again, the next request tells whether the earlier session still lives.
    if (error.status === 0) setSessionRefused(false)
    // A back end in trouble would refuse it at once, and bring the lock screen back.
    else if (!isAnswered(error)) startTimer(() => setSessionRefused(false), restAfterTrouble)
    // The carer works on, and all that is recorded would have a wrong time.
    if (refusal === 'clock') showWarning(t('login.clock not in sync'))
    if (!isAnswered(error) || (!isFinal && hasLiveSession())) return
    if (isFinal) localStorage.removeItem('sessionHash')
    setSessionRefused(true)
    lateRefusal.set({ error, attempt })
    vent.fire('login:requestOnlineLogin')
  }

  /** The answer could not be stored or used. */
  #failUnexpectedly(error: unknown) {
    trackError(error)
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
  // An answer that was no refusal, but could not be read, may hold tokens.
  const reason = statusText === 'error' ? responseText : ''
  track('login', 'unknownError', { responseText: reason, status, textStatus: statusText })
  trackErrorMsg(`Login unknown error: ${status}`, { responseText: reason })
}

/** The cache is kept small at each sign-in; a failure never stops one. */
async function cleanCache() {
  try {
    const { cleanupOldVisitData } = await import('../../offline/CacheCleaner')
    await cleanupOldVisitData()
  } catch (error) {
    trackPouchError('Cache cleanup failed! Resuming login anyway: ', error)
  }
}
