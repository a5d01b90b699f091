import { makeAutoObservable, runInAction } from 'mobx'
import { errorLines, hasReason } from '../../common/errors'
import { request } from '../../common/http'
import { makeMark } from '../../common/session'
import { t, type TextKey } from '../../common/texts'
import { validateMatchingPasswd } from '../../common/validators'
import type { ResetAnswer } from '../../model/user/SignInAnswer'
import { PinEntry } from './PinEntry'

interface Options {
  /** The key of a reset link, needed to set the new password or PIN. */
  key?: string
  /** Carers sign in with a PIN and have their own requests. */
  isPhone: boolean
  onReset: () => void
}

/** Texts for the refusals that share the general code, by the back end's wording. */
const refusals: Record<string, TextKey | undefined> = {
  'Too many attempts': 'login.too many attempts',
  'Just sent': 'lostPass.just sent',
}

const isSpent = (error: unknown) => hasReason(error, 2004)

/** Asks for a link that lets the user choose a new password or PIN, and sets the new one with the link's key. */
export class PasswordReset {
  readonly entry = new PinEntry()
  step: 'name' | 'phoneDigits' | 'sent' | 'newSecret' | 'spent'
  /** The user whose password or PIN the link sets, once known. */
  username = ''
  email = ''
  sms = ''
  phoneHint = ''
  password = ''
  passwordConfirm = ''
  isSending = false
  fieldMessage = ''
  errors: string[] = []
  success = ''
  readonly #options: Options
  /** The new secret as sent, with the mark by which the back end recognises a repeat. */
  #sent: { secret: string; once: string } | null = null

  constructor(options: Options) {
    this.#options = options
    this.step = options.key ? 'newSecret' : 'name'
    makeAutoObservable(this, { entry: false })
  }

  set(field: 'email' | 'sms' | 'password' | 'passwordConfirm', value: string) {
    this[field] = value
  }

  /** Reports a used link before the user has typed the new password twice. */
  async checkLink() {
    try {
      const { username } = await this.#post<{ username: string }>('rp/whose', { key: this.#options.key })
      runInAction(() => (this.username = username))
    } catch (error) {
      // Without network the link may still be good: submitting will tell.
      if (isSpent(error)) runInAction(() => (this.step = 'spent'))
    }
  }

  askForLink() {
    this.step = 'name'
  }

  async submit() {
    if (this.isSending) return
    this.errors = []
    this.fieldMessage = ''
    const secret = this.step === 'newSecret' ? this.#newSecret() : ''
    if (this.step === 'newSecret' && !secret) return
    this.isSending = true
    try {
      if (secret) await this.#store(secret)
      else await this.#ask()
    } catch (error) {
      runInAction(() => this.#fail(error))
      return
    } finally {
      runInAction(() => (this.isSending = false))
    }
    if (secret) this.#options.onReset()
  }

  /** The new PIN or password once it has been typed twice. Until then empty, with any mistake in `fieldMessage`. */
  #newSecret() {
    if (this.#options.isPhone) {
      if (!this.entry.pin) return ''
      const result = this.entry.takeNewPin()
      if (result === 'different') this.fieldMessage = t('validation.pins not matching')
      return result === 'equal' ? this.entry.pin : ''
    }
    const { isValid, message = '' } = validateMatchingPasswd(this.passwordConfirm, this.password)
    this.fieldMessage = this.password ? message : t('validation.enter a value')
    return isValid ? this.password : ''
  }

  /** The first try uses up the link even if its answer is lost, so a repeat carries the same mark. */
  async #store(secret: string) {
    if (this.#sent?.secret !== secret) this.#sent = { secret, once: makeMark() }
    const form = { key: this.#options.key, password: secret }
    await this.#post('rp', form, this.#sent.once)
  }

  async #ask() {
    const { email, sms, step } = this
    const path = this.#options.isPhone ? 'rp/carer/forgot' : 'rp/forgot'
    const answer = await this.#post<ResetAnswer>(path, step === 'phoneDigits' ? { sms, email } : { email })
    runInAction(() => {
      if (answer.status === 'OK') {
        this.success = t(
          step === 'phoneDigits'
            ? 'lostPass.recovery sms sent'
            : this.#options.isPhone
              ? 'lostPass.pin recovery sent'
              : 'lostPass.recovery sent',
        )
        this.step = 'sent'
      } else if (answer.status === 'NOEMAIL') {
        this.phoneHint = answer.sms ?? ''
        this.step = 'phoneDigits'
      } else if (answer.status === 'NOVALID') this.errors = [t('lostPass.no auth method')]
      else if (answer.status === 'NOUSER') this.errors = [t('lostPass.no such user')]
    })
  }

  async #post<T>(path: string, form: Record<string, string | undefined>, once?: string) {
    return (await request<T>(path, { method: 'POST', form, once, credentials: 'none' })).data
  }

  #fail(error: unknown) {
    if (this.step === 'newSecret' && isSpent(error)) {
      this.step = 'spent'
      return
    }
    const own: string[] = []
    const lines = errorLines(error, {
      // The new secret is stored, but the message about it could not be sent.
      3004: (text, reason) => own.push((typeof reason === 'object' && String(reason.errorStr ?? '')) || text),
      2000: (_text, reason) => own.push(t(refusals[String(reason)] ?? 'errors.2000')),
    })
    this.errors = [...own, ...lines]
    if (this.step === 'phoneDigits') this.step = 'name'
  }
}
