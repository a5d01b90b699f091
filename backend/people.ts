import { randomUUID } from 'node:crypto'
import type { ContactRecord } from '../src/model/client/ClientRecord'
import type { InterruptionRecord } from '../src/model/interruption/InterruptionRecord'
import type { AccountRole, CarerRecord, UserRecord } from '../src/model/user/UserRecord'
import { Refusal, unknown } from './refusal'
import type { Role } from './roles'
import { idList, lists, type Store, type Table } from './store'
import type { TeamMembers } from './teamMembers'
import { idFrom } from './wire'

export type StoredCarer = Omit<CarerRecord, 'teamsForNurse' | 'interruptions'>
export type StoredPerson = UserRecord | StoredCarer | ContactRecord

/** A person who may sign in. The id is also that of the user, carer or contact. */
export interface Account {
  id: number
  role: Role
  username: string
  /** Digest of the password or PIN; null: no sign-in. */
  secret: string | null
  /** The password or PIN must be changed at the next sign-in. */
  expired: boolean
  /** Null until the person behind the account has filled in their own record. */
  person: StoredPerson | null
  /** For a contact: their clients. */
  clients?: number[]
}

/** A former username of an account. */
interface FormerName {
  id: number
  name: string
  account: number
}

const roleWords: Record<Role, AccountRole> = {
  ROLE_SUPERADMIN: 'superAdmin',
  ROLE_ADMIN: 'admin',
  ROLE_MANAGER: 'manager',
  ROLE_CLIENT_COORDINATOR: 'clientcoordinator',
  ROLE_ENQUIRYADMIN: 'enquiryAdmin',
  ROLE_SYSTEM_ADMIN: 'systemAdmin',
  ROLE_CARER: 'carer',
  ROLE_CONTACT: 'contact',
}

export const emptyUser = (): UserRecord => ({
  id: null,
  username: '',
  firstnames: '',
  lastname: '',
  phonenumbers: { phoneMobile: '', phoneHome: '', phoneWork: '' },
  email: '',
  enabled: true,
  personalID: '',
  allowedTeams: null,
  passwordValidity: null,
  uuid: randomUUID(),
  hasImage: false,
  icecontact: null,
  custom1: {},
})

/** Everybody who works here, is a client's contact or may sign in; for every resource. */
export class People {
  readonly accounts: Table<Account>
  readonly #formerNames: Table<FormerName>
  readonly #teamMembers: TeamMembers
  /** Set by `Absences`. */
  absencesOf: (carerId: number) => InterruptionRecord[] = () => []

  constructor(store: Store, teamMembers: TeamMembers) {
    this.#teamMembers = teamMembers
    this.accounts = store.table<Account>('accounts', {
      role: (account) => account.role,
      username: (account) => account.username.toLowerCase(),
      email: (account) => account.person?.email?.toLowerCase(),
      clients: ({ clients }) => idList(clients),
    })
    this.#formerNames = store.table<FormerName>('former_names', { name: ({ name }) => name })
  }

  /** The account with this username or email address: only one account can have it as either. */
  find(name: string) {
    const sought = name.trim().toLowerCase()
    return sought ? this.accounts.where('username = ? or email = ?', sought, sought)[0] : undefined
  }

  /**
   * The account to sign in to. A phone's lock screen remembers the last username, so a former name stays valid until
   * somebody else gets it.
   */
  signingIn(name: string) {
    const former = this.#formerNames.where('name = ?', name.trim().toLowerCase()).at(-1)
    return this.find(name) ?? this.accounts.get(former?.account)
  }

  /**
   * The id of an existing account. Refuses an unknown one: an empty day in the answer would make a phone delete its
   * data.
   */
  known(id: unknown) {
    const account = this.accounts.get(idFrom(id))
    if (!account) throw unknown(2005, 'There is no such carer')
    return account.id
  }

  /** Any user's record, a carer's with teams and absences. */
  user(id: number | null | undefined): UserRecord | undefined {
    const account = this.accounts.get(id)
    return account && this.recordOf(account)
  }

  carer(id: number | null | undefined): CarerRecord | undefined {
    const account = this.accounts.get(id)
    return account?.role === 'ROLE_CARER' ? (this.recordOf(account) as CarerRecord) : undefined
  }

  isCarer(id: number | null | undefined) {
    return this.accounts.get(id)?.role === 'ROLE_CARER'
  }

  carers() {
    return this.withRole('ROLE_CARER') as CarerRecord[]
  }

  withRole(role: Role) {
    return this.accounts.where('role = ?', role).flatMap((account) => this.recordOf(account) ?? [])
  }

  contactsOf(clientId: number) {
    return this.accounts
      .where(lists('accounts', 'clients'), clientId)
      .map((account) => ({ ...(this.recordOf(account) as ContactRecord), clientId }))
  }

  clientsOf(contactId: number) {
    return this.accounts.get(contactId)?.clients ?? []
  }

  recordOf = ({ id, role, username, person }: Account): UserRecord | undefined => {
    if (!person) return undefined
    const record = { ...person, id, username }
    if (role !== 'ROLE_CARER') return record
    return {
      ...record,
      teamsForNurse: this.#teamMembers.teamsOf('carer', id),
      interruptions: this.absencesOf(id),
    } as CarerRecord
  }

  /** Stores a new or changed account; refuses a username or email address that is taken. */
  save(account: Omit<Account, 'id'> & { id?: number | null }): Account {
    for (const name of [account.username, account.person?.email]) {
      const holder = name ? this.find(name) : undefined
      if (holder && holder.id !== account.id)
        throw new Refusal(400, 3001, 'The username or email address is taken')
    }
    const known = account.id != null && this.accounts.get(account.id)
    if (known && known.username && known.username !== account.username)
      this.#formerNames.insert({ name: known.username.toLowerCase(), account: known.id })
    return known ? this.accounts.update(account as Account) : this.accounts.insert(account)
  }

  roleWord = (role: Role) => roleWords[role]

  roleOf = (word: string) => (Object.keys(roleWords) as Role[]).find((role) => roleWords[role] === word)
}
