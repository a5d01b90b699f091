import { contactTypes, type ClientRecord, type ContactRecord } from '../../src/model/client/ClientRecord'
import { addressReaders, emptyAddress } from '../address'
import type { Backend, Call } from '../backend'
import { accountSaves } from '../accountSaves'
import { asFlag, asOneOf, kept, readFields, readSome, type Readers } from '../fields'
import { emptyClient } from '../clients'
import { emptyUser, type Account } from '../people'
import { forbidden, unknown } from '../refusal'
import { contact, office } from '../roles'
import { idFrom, recordFrom } from '../wire'
import { checkUser, email, phoneNumbers, userReaders } from './userFields'

const asType = asOneOf(...contactTypes)

const { id, latitude, longitude, ...address } = addressReaders
const readers: Readers<ContactRecord> = {
  ...userReaders,
  ...address,
  latitude: kept,
  longitude: kept,
  type: asType,
  clientId: kept,
}
const ownReaders = { ...address, phonenumbers: phoneNumbers, email }

const emptyContact = (): ContactRecord => {
  const { id, ...place } = emptyAddress()
  return { ...emptyUser(), ...place, enabled: false, type: 'RELATIVE', clientId: 0 }
}

/** What contacts see of a client. Of each other, they only see who they are and how to reach them. */
export function seenByContact(client: ClientRecord, reader: number): ClientRecord {
  const { id, firstnames, lastname, gender, dateOfBirth, healthCareId, customId, hasImage } = client
  const { email, phone, services, teamsForClient, interruptions, medicines, medicineLabels } = client
  const { serviceStartDate, serviceEndDate } = client.clientServiceInformation
  const { healthcareRegion } = client.clientHealthInformation
  const person = { id, firstnames, lastname, gender, dateOfBirth, healthCareId, customId, hasImage }
  const care = { email, phone, services, teamsForClient, interruptions, medicines, medicineLabels }
  const none = emptyClient()
  return {
    ...none,
    ...person,
    ...care,
    clientAddress: { ...client.clientAddress, accessToHome: '' },
    clientServiceInformation: { ...none.clientServiceInformation, serviceStartDate, serviceEndDate },
    clientHealthInformation: { ...none.clientHealthInformation, healthcareRegion },
    customerNotes: [],
    contacts: client.contacts.map((contact) => {
      if (contact.id === reader) return contact
      const { id, firstnames, lastname, type, phonenumbers, email, clientId } = contact
      const other = { id, firstnames, lastname, type, phonenumbers, email, clientId }
      return { ...emptyContact(), uuid: '', ...other }
    }),
  }
}

/** The contacts of clients. Those who have a username and are enabled may sign in. */
export function contacts(backend: Backend) {
  const { route, people, clients, organisation } = backend
  const saveAccount = accountSaves(backend)

  function save({ body, person, request }: Call, stored: Account | null) {
    const sent = recordFrom<ContactRecord>(body)
    const isOwn = person.role === 'ROLE_CONTACT'
    const before = (stored?.person as ContactRecord | null) ?? emptyContact()
    const record = isOwn ? readSome(sent, before, ownReaders) : readFields(sent, before, readers)
    // Only contacts who sign in need a username.
    if (asFlag(record.enabled) || record.username) checkUser(record, organisation.record.country)
    else checkUser({ ...record, username: '-' }, organisation.record.country)
    const account = saveAccount({
      stored,
      account: {
        role: 'ROLE_CONTACT',
        username: record.username,
        person: record,
        clients: isOwn ? stored?.clients : withClient(stored, sent.clientId),
      },
      password: sent.password,
      request,
    })
    // Only the app knows from which client it has the contact.
    const { clientId: _, ...answer } = people.recordOf(account) as ContactRecord
    const clientId = idFrom(sent.clientId)
    return clientId === null ? answer : { ...answer, clientId }
  }

  /** A person can be the contact of several clients, so a new client is added to the others. */
  function withClient(stored: Account | null, clientId: unknown) {
    const held = stored?.clients ?? []
    if (stored && idFrom(clientId) === null) return held
    return [...new Set([...held, clients.known(idFrom(clientId)).id])]
  }

  function find(id: string | undefined) {
    const stored = people.accounts.get(idFrom(id))
    if (stored?.role !== 'ROLE_CONTACT') throw unknown(2009, 'There is no such contact')
    return stored
  }

  route('POST', 'contacts', office, (call) => save(call, null))
  route('PUT', 'contacts/:id', [...office, ...contact], (call) => {
    const stored = find(call.params.id)
    if (call.person.role === 'ROLE_CONTACT' && call.person.id !== stored.id) throw forbidden()
    return save(call, stored)
  })
  /** Removes a contact from one client. The account and its other clients stay. */
  route('DELETE', 'contacts/:id', office, ({ params, query }) => {
    const stored = find(params.id)
    const client = clients.known(idFrom(query.clientId)).id
    people.accounts.update({ ...stored, clients: stored.clients?.filter((id) => id !== client) })
  })
}
