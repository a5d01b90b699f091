import { hasReason } from '../../common/errors'
import type { RequestError } from '../../common/http'
import { getFullName } from '../../common/names'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyManagerLimitedTeams } from '../../common/propertyNames'
import { t } from '../../common/texts'
import {
  tryValidateEmail,
  tryValidatePhonenumber,
  tryValidatePhonenumberAllowLocal,
  validateNotNullOrEmpty,
  validatePassword,
  type CheckResult,
} from '../../common/validators'
import { vl } from '../../common/vl'
import { Collection } from '../Collection'
import { Model, type SyncOptions } from '../Model'
import type { PathValues } from '../paths'
import type { PhoneNumbers, UserRecord } from './UserRecord'

/** Whether the new PIN was saved, and only its SMS or email failed. */
export const isSavedAllTheSame = (error: unknown): error is RequestError =>
  hasReason(error, 3004) || hasReason(error, 3005)

/** The stored record, which such an answer contains as text. */
function storedAllTheSame(error: RequestError) {
  const [text] = (error.responseJSON?.data ?? []) as string[]
  return text ? (JSON.parse(text) as object) : {}
}

export type Checks = Partial<Record<string, (value: never) => CheckResult>>

/** A person who can sign in. */
export class User<A extends UserRecord = UserRecord> extends Model<A> {
  /** Set by an editor that has found the username or email address in use by another account. */
  declare usernameNotAvailable?: boolean
  declare emailNotAvailable?: boolean

  protected override defaults(): Partial<A> {
    const values: Partial<UserRecord> = {
      username: '',
      firstnames: '',
      lastname: '',
      phonenumbers: { phoneMobile: '', phoneHome: null, phoneWork: null },
      passwordValidity: null,
      email: null,
      enabled: true,
      personalID: null,
      allowedTeams: null,
      uuid: null,
    }
    return values as Partial<A>
  }

  protected override urlRoot() {
    return 'users'
  }

  override getValidators(): Checks {
    return {
      username: (value: string) =>
        this.usernameNotAvailable
          ? { isValid: false, message: t('users.username not available') }
          : validateNotNullOrEmpty(value),
      firstnames: validateNotNullOrEmpty,
      lastname: validateNotNullOrEmpty,
      email: (value: string) =>
        this.emailNotAvailable
          ? { isValid: false, message: t('users.email not available') }
          : tryValidateEmail(value),
      'phonenumbers.phoneMobile': (value: string) => tryValidatePhonenumber(value),
      'phonenumbers.phoneHome': tryValidatePhonenumberAllowLocal,
      'phonenumbers.phoneWork': tryValidatePhonenumberAllowLocal,
      'icecontact.ICEPhone': tryValidatePhonenumberAllowLocal,
      password: validatePassword,
    }
  }

  override clone() {
    const { usernameNotAvailable, emailNotAvailable } = this
    return Object.assign(super.clone(), { usernameNotAvailable, emailNotAvailable })
  }

  /** An empty password is sent as null, so that the back end keeps the current one. */
  override toJSON(): A {
    const record = super.toJSON()
    return record.password === '' ? { ...record, password: null } : record
  }

  /** A new password, and the requests to send it, apply to one save only. Otherwise every later save would send them again. */
  override async save(values?: PathValues<A> | null, options: SyncOptions = {}): Promise<this> {
    const sent = { ...this.attributes, ...values }
    try {
      await super.save(values, options)
    } catch (error) {
      if (isSavedAllTheSame(error)) {
        this.set(storedAllTheSame(error) as PathValues<A>, { ...options, fromBackend: true })
        this.#forgetOrders(sent)
      }
      throw error
    }
    this.#forgetOrders(sent)
    return this
  }

  #forgetOrders(sent: Partial<A>) {
    for (const name of ['password', 'sendSMS', 'sendEmail'] as (keyof A & string)[])
      if (name in this.attributes && this.attributes[name] === sent[name])
        this.unset(name, { fromBackend: true })
  }

  getFullName() {
    return getFullName(this.attributes.firstnames, this.attributes.lastname)
  }

  getFirstnames() {
    return this.attributes.firstnames
  }

  /** The person's phone numbers, the mobile one first. */
  getPhones(): string[] {
    // Another back end may leave them out for a contact.
    const { phoneMobile, phoneHome, phoneWork }: Partial<PhoneNumbers> = this.attributes.phonenumbers ?? {}
    return [phoneMobile, phoneHome, phoneWork].filter((phone) => !!phone) as string[]
  }

  isEnabled() {
    return this.attributes.enabled === true
  }

  /** The teams that the user may see, possibly none. Null: all of them. */
  getAllowedTeams(): number[] | null {
    const allowed = this.attributes.allowedTeams as number[] | string | null | undefined
    if (allowed == null || allowed === '' || !isPropertyEnabled(EPropertyManagerLimitedTeams)) return null
    const ids =
      typeof allowed === 'string' ? allowed.split(',').map((id) => Number.parseInt(id, 10)) : allowed
    return ids.filter((id) => vl.teamCollection?.get(id))
  }
}

export class UserCollection extends Collection<User> {
  protected make(values: Partial<UserRecord>) {
    return new User(values)
  }

  override url() {
    return 'users'
  }
}
