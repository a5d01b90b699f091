import type { ContactRecord, ContactType } from '../../src/model/client/ClientRecord'
import { addressReaders, emptyAddress } from '../address'
import type { Backend, Call } from '../backend'
import { asFlag, asOneOf, asText, readFields, type Readers } from '../fields'
import { emptyUser, type Account } from '../people'
import { forbidden, unknown } from '../refusal'
import { contact, office } from '../roles'
import { checkNewSecret, secretDigest } from '../secret'
import { idFrom, recordFrom } from '../wire'
import { checkUser, email, phoneNumbers, userReaders } from './userFields'

const asType = asOneOf<ContactType>(
  'RELATIVE',
  'GUARDIAN',
  'CAREGIVER',
  'ADVOCATE',
  'DISTRICT_NURSE',
  'POWER_OF_ATTORNEY',
  'GP',
  'LIVING_WITH',
  'MULTIDISCIPLINARY_TEAM',
  'SOCIAL_WORKER',
  'HEALTH_CENTRE',
  'HOMECARE_CASE_MANAGER',
  'DISCHARGE_COORDINATOR',
  'OTHER',
)

const { id, latitude, longitude, ...address } = addressReaders
const readers = { ...(userReaders as Readers<ContactRecord>), ...address, type: asType }
const ownReaders = { ...address, phonenumbers: phoneNumbers, email }

const emptyContact = (): ContactRecord => {
  const { id, ...place } = emptyAddress()
  return { ...emptyUser(), ...place, enabled: false, type: 'RELATIVE', clientId: 0 }
}

/** People around a client. Those with a user name who are enabled may sign in. */
export function contacts({ route, people, clients, organisation }: Backend) {
  function save({ body, person }: Call, stored: Account | null) {
    const sent = recordFrom<ContactRecord>(body)
    const isOwn = person.role === 'ROLE_CONTACT'
    const before = (stored?.person as ContactRecord | null) ?? emptyContact()
    const record = readFields<ContactRecord>(sent, before, isOwn ? ownReaders : readers)
    // Only who signs in needs a user name.
    if (asFlag(record.enabled) || record.username) checkUser(record, organisation.record.country)
    else checkUser({ ...record, username: '-' }, organisation.record.country)
    const password = isOwn || sent.password == null ? null : asText(sent.password)
    if (password !== null) checkNewSecret(password, false)
    const account = people.save({
      ...(stored ?? { secret: null, expired: false, clients: [clients.known(idFrom(sent.clientId)).id] }),
      ...(password === null ? {} : { secret: secretDigest(password) }),
      role: 'ROLE_CONTACT',
      username: record.username,
      person: record,
    })
    return { ...people.recordOf(account), clientId: idFrom(sent.clientId) ?? account.clients?.[0] }
  }

  route('POST', 'contacts', office, (call) => save(call, null))
  route('PUT', 'contacts/:id', [...office, ...contact], (call) => {
    const stored = people.accounts.get(idFrom(call.params.id))
    if (stored?.role !== 'ROLE_CONTACT') throw unknown(2009, 'There is no such contact')
    if (call.person.role === 'ROLE_CONTACT' && call.person.id !== stored.id) throw forbidden()
    return save(call, stored)
  })
}
