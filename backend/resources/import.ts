import type { ImportAnswer } from '../../src/model/user/ImportAnswer'
import { withAddressId } from '../address'
import type { Backend, Call } from '../backend'
import { emptyClient } from '../clients'
import { asFlag, readFields } from '../fields'
import type { StoredCarer } from '../people'
import { illegal, Refusal } from '../refusal'
import { office } from '../roles'
import { idsFrom, listFrom, recordFrom } from '../wire'
import { dayOf } from '../zone'
import { readClient } from './clientFields'
import { carerReaders, checkUser, emptyCarer } from './userFields'

type Sent = Record<string, unknown>

interface Named {
  firstnames: string
  lastname: string
  dateOfBirth: number | null
  /** Of a carer. */
  username?: string | null
  /** Of a client. */
  clientAddress?: { addressRoad: string }
}

/** A new person, read and checked. `store` returns the id. */
interface Newcomer {
  person: Named
  store: () => number
}

/** Imports new people from a file: all of them, or none. */
export function imports({ route, store, organisation, clients, people, teamMembers }: Backend) {
  function readClientOf(sent: Sent): Newcomer {
    const client = readClient(sent, emptyClient(), organisation.record)
    const teams = idsFrom(sent.teamsForClient)
    return {
      person: client,
      store: () => {
        const clientAddress = withAddressId(client.clientAddress, store)
        const { id } = clients.table.insert({ ...client, clientAddress })
        teamMembers.setTeams('client', id, teams)
        return id
      },
    }
  }

  /** Imported carers get their PIN in the editor; until then they can't sign in. */
  function readCarerOf(sent: Sent): Newcomer {
    const readers = carerReaders(organisation.zone, (kind) => store.nextId(kind))
    const carer: StoredCarer = readFields(sent, emptyCarer(), readers)
    checkUser(carer, organisation.record.country)
    const teams = idsFrom(sent.teamsForNurse)
    return {
      person: carer,
      store: () => {
        const person = { ...carer, homeAddress: withAddressId(carer.homeAddress, store) }
        const { username } = carer
        const { id } = people.save({ role: 'ROLE_CARER', username, secret: null, expired: false, person })
        teamMembers.setTeams('carer', id, teams)
        return id
      },
    }
  }

  /** The name without differences in case and spaces. */
  const nameOf = ({ firstnames, lastname }: Named) =>
    [lastname, firstnames].map((name) => name.trim().replace(/\s+/g, ' ').toLowerCase()).join('/')
  /** Tells people of the same name apart: by birthday, or else by username or address. */
  const markOf = ({ dateOfBirth, username, clientAddress }: Named) =>
    dateOfBirth === null
      ? (username ?? clientAddress?.addressRoad ?? '').trim().toLowerCase()
      : dayOf(dateOfBirth, organisation.zone)

  function takeIn({ body, query }: Call, present: Named[], read: (sent: Sent) => Newcomer) {
    const known = new Map<string, (number | string)[]>()
    const namesakesOf = (person: Named) => known.get(nameOf(person)) ?? []
    const remember = (person: Named) => known.set(nameOf(person), [...namesakesOf(person), markOf(person)])
    present.forEach(remember)
    const isOnlyCheck = asFlag(query.checkOnly)
    // A check also stores everybody and then undoes it, so that it finds every problem that the import would.
    store.run('savepoint import')
    const lines = listFrom(body).map((line): ImportAnswer & { id?: number } => {
      try {
        const newcomer = read(recordFrom(line))
        const { person } = newcomer
        const [mark, others] = [markOf(person), namesakesOf(person)]
        if (others.includes(mark)) return { state: 'KNOWN' }
        const id = newcomer.store()
        remember(person)
        const mayBeKnown = others.length > 0 && [mark, ...others].some((one) => typeof one === 'string')
        return { state: 'NEW', ...(mayBeKnown && { mayBeKnown }), ...(isOnlyCheck ? {} : { id }) }
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        return { state: 'REFUSED', ...error.body }
      }
    })
    if (isOnlyCheck) store.run('rollback to import')
    else if (lines.some(({ state }) => state === 'REFUSED')) {
      const { status, code, reason } = illegal('Some of the people were refused, so nobody was stored')
      throw new Refusal(status, code, reason, lines)
    }
    return lines
  }

  const ofFile = { isFile: true }
  const takeClients = (call: Call) => takeIn(call, clients.table.all(), readClientOf)
  const takeCarers = (call: Call) => takeIn(call, people.carers(), readCarerOf)
  route('POST', 'api/v1/import/clients', office, takeClients, ofFile)
  route('POST', 'api/v1/import/nurses', office, takeCarers, ofFile)
}
