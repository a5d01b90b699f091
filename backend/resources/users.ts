import { isDeepStrictEqual } from 'node:util'
import type { AccountRole, CarerRecord, UserRecord } from '../../src/model/user/UserRecord'
import { accountSaves } from '../accountSaves'
import { emptyAddress, withAddressId } from '../address'
import type { Backend, Call, Person } from '../backend'
import { asCustomValues, asFlag, asText, readFields, readSome } from '../fields'
import { letters } from '../letters'
import { emptyUser, type Account, type StoredCarer, type StoredPerson } from '../people'
import { forbidden, illegal, Refusal, unknown } from '../refusal'
import { admin, all, office, owners, type Role } from '../roles'
import { carersOf, isTask, isUntouched, withCarers } from '../visits/Visit'
import { idFrom, idsFrom, recordFrom } from '../wire'
import { endOldReminders } from './reminders'
import { carerReaders, checkUser, email, emptyCarer, phoneNumbers, userReaders } from './userFields'

type Body = Partial<Omit<CarerRecord, 'role'>> & { role?: AccountRole }

const userKeys = Object.keys(emptyUser()) as (keyof UserRecord)[]

/** What a client's contacts need to know about the people who work here. */
function seenByContacts<T extends UserRecord | CarerRecord>(record: T): T {
  const { id, enabled, firstnames, lastname, hasImage } = record
  const isCarer = 'teamsForNurse' in record
  return {
    ...(isCarer ? { ...emptyCarer(), interruptions: [], teamsForNurse: record.teamsForNurse } : emptyUser()),
    ...('role' in record ? { role: record.role } : {}),
    id,
    enabled,
    firstnames,
    lastname,
    hasImage,
    uuid: '',
  } as T
}

/** Other people's private data stays with the office. */
function visibleTo<T extends UserRecord | CarerRecord>(person: Person, record: T): T {
  if (record.id === person.id) return record
  if (person.role === 'ROLE_CONTACT') return seenByContacts(record)
  if (!['ROLE_CARER', 'ROLE_ENQUIRYADMIN'].includes(person.role)) return record
  const hidden = { personalID: '', email: '', icecontact: null, custom1: {} }
  return {
    ...record,
    ...hidden,
    ...('homeAddress' in record
      ? { homeAddress: emptyAddress(), startAddress: null, dateOfBirth: null }
      : {}),
  }
}

/** A link for a forgotten password goes to the email address or phone number, so these count too. */
const changesSignIn = (person: StoredPerson, before: StoredPerson | null) =>
  person.username !== before?.username ||
  person.enabled !== before.enabled ||
  person.email !== before.email ||
  person.phonenumbers.phoneMobile !== before.phonenumbers.phoneMobile

export function users(backend: Backend) {
  const { route, store, people, organisation, teamMembers, outbox, visits, workTime, now } = backend
  const saveAccount = accountSaves(backend)
  const { pinText, textOf } = letters(backend)

  /** Any account as a user, without the fields that only some kinds of people have. */
  const asUser = (account: Account) => {
    const record = people.recordOf(account)
    if (!record) return []
    const user = Object.fromEntries(userKeys.map((key) => [key, record[key]])) as unknown as UserRecord
    return [{ ...user, role: people.roleWord(account.role) }]
  }

  function read(body: Body, role: Role, stored: StoredPerson | null): StoredPerson {
    const { zone, record } = organisation
    const nextId = (kind: string) => store.nextId(kind)
    const person =
      role === 'ROLE_CARER'
        ? readFields(body, { ...emptyCarer(), ...stored }, carerReaders(zone, nextId))
        : readFields(body, stored ?? emptyUser(), userReaders)
    checkUser(person, record.country)
    if (role !== 'ROLE_CARER') return person
    const carer = person as StoredCarer
    const homeAddress = withAddressId(carer.homeAddress, store)
    const { startAddress: start } = carer
    // A carer who starts from home starts from the current address, which has no id before the first save.
    const startsAtHome = start && (!start.id || start.id === homeAddress.id)
    const startAddress = startsAtHome ? { ...homeAddress, nameFI: '', nameEN: '' } : start
    return { ...carer, homeAddress, startAddress }
  }

  /** Sends a carer the new PIN wherever there is an address for it. The record stays saved even if one is missing. */
  function sendPin(account: Account, pin: string, body: Body) {
    const carer = people.recordOf(account)!
    const [bySms, byEmail] = [asFlag(body.sendSMS), asFlag(body.sendEmail)]
    const { email: address, phonenumbers } = carer
    const number = phonenumbers.phoneMobile
    if (bySms && number) outbox.add('SMS', number, pinText(account, pin))
    if (byEmail && address) outbox.add('Email', address, pinText(account, pin))
    const notSent = (code: number, errorMsg: string) =>
      new Refusal(400, code, { params: { errorMsg } }, [JSON.stringify(carer)])
    if (bySms && !number) return notSent(3004, textOf('no number'))
    if (byEmail && !address) return notSent(3005, textOf('no address'))
    return undefined
  }

  function save(
    { body: sent, request, person: writer }: Call<Body>,
    role: Role,
    stored: Account | null,
    answer: (account: Account) => unknown,
  ) {
    const body = recordFrom<Body>(sent)
    const isCarer = role === 'ROLE_CARER'
    const person = read(body, role, stored?.person ?? null)
    const { password } = body
    const isAbove = owners.some((one) => one === role || one === stored?.role)
    const opensAccount = password != null || role !== stored?.role || changesSignIn(person, stored.person)
    if (isAbove && opensAccount && !owners.includes(writer.role)) throw forbidden()
    const account = saveAccount({
      stored,
      account: { role, username: person.username, person },
      password,
      request,
    })
    if (stored?.role === 'ROLE_CARER' && !(isCarer && person.enabled)) workTime.endFor(account.id, writer.id)
    if (isCarer) endOldReminders(backend, people.carer(account.id)!)
    if (isCarer && body.teamsForNurse !== undefined)
      teamMembers.setTeams('carer', account.id, idsFrom(body.teamsForNurse))
    return (password != null && isCarer && sendPin(account, asText(password), body)) || answer(account)
  }

  function find(id: string | undefined, role?: Role) {
    const account = people.accounts.get(idFrom(id))
    if (!account?.person || (role && account.role !== role))
      throw role === 'ROLE_CARER'
        ? unknown(2005, 'There is no such carer')
        : unknown(2009, 'There is no such user')
    return account
  }

  const administrators: Role[] = [...admin, 'ROLE_SYSTEM_ADMIN']

  /** Contacts only see the other contacts of their own clients. The rest would reveal who else is cared for here. */
  const isKnownTo = (person: Person) => {
    if (person.role !== 'ROLE_CONTACT') return () => true
    const own = people.clientsOf(person.id)
    return ({ id, role, clients }: Account) =>
      role !== 'ROLE_CONTACT' || id === person.id || !!clients?.some((client) => own.includes(client))
  }

  route('GET', 'users', all, ({ person }) =>
    people.accounts
      .all()
      .filter(isKnownTo(person))
      .flatMap(asUser)
      .map((user) => visibleTo(person, user)),
  )
  route('GET', 'users/:id', all, ({ params, person }) => {
    const account = find(params.id)
    if (!isKnownTo(person)(account)) throw forbidden()
    return visibleTo(person, asUser(account)[0]!)
  })

  /** Contacts are created and changed with their clients. */
  const roleFrom = (word: unknown, present?: Role) => {
    const role = word == null ? present : people.roleOf(asText(word))
    if (!role) throw illegal('The role is missing or unknown')
    if (role !== present && [role, present].includes('ROLE_CONTACT'))
      throw illegal('Contacts belong to clients')
    return role
  }
  const user = (account: Account) => asUser(account)[0]
  route<Body>('POST', 'users', administrators, (call) => save(call, roleFrom(call.body.role), null, user))
  route<Body>('PUT', 'users/:id', administrators, (call) => {
    const stored = find(call.params.id)
    return save(call, roleFrom(call.body.role, stored.role), stored, user)
  })

  route('GET', 'users/currentUserRole', all, ({ person }) => ({ userRole: person.role }), { newcomers: true })
  route(
    'GET',
    'users/currentUser',
    all,
    ({ person }) => {
      const record = people.user(person.id)
      if (!record) throw unknown(2009, 'This user has no record yet')
      return record
    },
    { newcomers: true },
  )
  route<Body>(
    'PUT',
    'users/currentUser',
    all,
    (call) => {
      const account = people.accounts.get(call.person.id)!
      const { firstnames, lastname, phonenumbers, email: address } = recordFrom<UserRecord>(call.body)
      const own = { firstnames, lastname, phonenumbers, email: address, username: account.username }
      const { person } = account
      // The same record again: the first answer was lost.
      if (person && lastname && isDeepStrictEqual(readSome(own, person, userReaders), person))
        return people.recordOf(account)
      if (person) throw forbidden()
      return save({ ...call, body: own }, account.role, account, people.recordOf)
    },
    { newcomers: true },
  )

  const lists: [string, Role, Role[]][] = [
    ['managers', 'ROLE_MANAGER', administrators],
    ['admins', 'ROLE_ADMIN', administrators],
    ['superAdmins', 'ROLE_SUPERADMIN', administrators],
    ['clientcoordinators', 'ROLE_CLIENT_COORDINATOR', administrators],
    ['api/v1/enquiryadmins', 'ROLE_ENQUIRYADMIN', administrators],
    ['nurses', 'ROLE_CARER', [...office, 'ROLE_CARER']],
  ]
  for (const [path, role, writers] of lists) {
    const mayCreate = writers.filter((writer) => writer !== 'ROLE_CARER')
    route('GET', path, all, ({ person }) => people.withRole(role).map((record) => visibleTo(person, record)))
    route('GET', `${path}/:id`, all, ({ params, person }) =>
      visibleTo(person, people.recordOf(find(params.id, role))!),
    )
    route<Body>('POST', path, mayCreate, (call) => save(call, role, null, people.recordOf))
    route<Body>('PUT', `${path}/:id`, [...new Set([...writers, role])], (call) => {
      const stored = find(call.params.id, role)
      if (call.person.role === 'ROLE_CARER') return changeOwn(call, stored)
      return writers.includes(call.person.role)
        ? save(call, role, stored, people.recordOf)
        : changeOwnAccount(call, stored)
    })
  }

  const saveAndRelease = (call: Call<Body>) => {
    const stored = find(call.params.id, 'ROLE_CARER')
    const answer = save(call, 'ROLE_CARER', stored, people.recordOf)
    takeOffComingVisits(stored.id, call.person)
    return answer
  }
  route('PUT', 'nurses/releaseAllocatedVisits/:id', office, saveAndRelease, { readAt: 'nurses/:id' })

  /** Nobody would come to these visits. Started ones stay, and so do the carer's own tasks. */
  function takeOffComingVisits(carer: number, person: Person) {
    for (const visit of visits.where('endsAt > ?', now())) {
      const carers = carersOf(visit)
      if (isTask(visit) || !isUntouched(visit) || !carers.includes(carer)) continue
      const others = carers.filter((id) => id !== carer)
      visits.save(withCarers(visit, others), visit, person)
    }
  }

  /** People in the office change their own names, numbers, email address and password. */
  function changeOwnAccount(call: Call<Body>, stored: Account) {
    if (stored.id !== call.person.id) throw forbidden()
    const {
      firstnames,
      lastname,
      phonenumbers,
      email: address,
      password,
    } = recordFrom<CarerRecord>(call.body)
    const body = { firstnames, lastname, phonenumbers, email: address, password }
    return save({ ...call, body }, stored.role, stored, people.recordOf)
  }

  /** Carers change their own contact details and the organisation's custom fields; everything else in the request is ignored. */
  function changeOwn({ body, person }: Call<Body>, stored: Account) {
    if (stored.id !== person.id) throw forbidden()
    const changed = readSome(body, stored.person!, {
      phonenumbers: phoneNumbers,
      email,
      custom1: asCustomValues,
    })
    checkUser(changed, organisation.record.country)
    return people.recordOf(people.save({ ...stored, person: changed }))
  }
}
