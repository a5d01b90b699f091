import type { ClientRecord, ServiceDescriptionRecord } from '../../src/model/client/ClientRecord'
import { withAddressId } from '../address'
import type { Backend, Call, Person } from '../backend'
import { emptyClient, type StoredClient } from '../clients'
import { forbidden, illegal, unknown } from '../refusal'
import { all, contact, office, staff, type Role } from '../roles'
import { idFrom, idsFrom, recordFrom, text } from '../wire'
import { releaseAfter } from '../visits/officeSaves'
import { readClient } from './clientFields'
import { seenByContact } from './contacts'

const creators: Role[] = [...office, 'ROLE_ENQUIRYADMIN']

export function clients({ route, store, organisation, clients, people, teamMembers, visits }: Backend) {
  const descriptions = store.table<ServiceDescriptionRecord & { id: number }>('service_descriptions', {
    clientId: (entry) => entry.clientId,
    serviceId: (entry) => entry.serviceId,
  })

  const setTeams = (id: number, teams: unknown) => {
    if (teams !== undefined) teamMembers.setTeams('client', id, idsFrom(teams))
  }

  const read = <T extends Omit<StoredClient, 'id'>>(body: unknown, stored: T): T => {
    const client = readClient(body, stored, organisation.record)
    return { ...client, clientAddress: withAddressId(client.clientAddress, store) }
  }

  const create = ({ body }: Call) => {
    const client = clients.table.insert(read(body, emptyClient()))
    setTeams(client.id, body.teamsForClient)
    return clients.whole(client)
  }

  const change = ({ params, body }: Call) => {
    const before = clients.known(idFrom(params.id))
    const client = clients.table.update(read(body, before))
    const endOf = ({ clientServiceInformation }: StoredClient) => clientServiceInformation.serviceEndDate
    if (endOf(client) !== endOf(before)) visits.changeSeriesOf(client.id)
    setTeams(client.id, body.teamsForClient)
    return clients.whole(client)
  }

  /** Saves a client, and takes the carers off visits that are now after the end of the service. */
  const releasing = (save: typeof change) => (call: Call) => {
    const client = save(call)
    const { serviceEndDate } = client.clientServiceInformation
    if (serviceEndDate) releaseAfter(visits, client.id, serviceEndDate, call.person)
    return client
  }

  const seenBy = (person: Person, client: ClientRecord) =>
    person.role === 'ROLE_CONTACT' ? seenByContact(client, person.id) : client

  for (const path of [
    'clients',
    'clients/getAllWithAddress',
    'clients/getAllWithAddressAndImportantCustomData',
  ]) {
    route('GET', path, staff, function* () {
      const found: ClientRecord[] = []
      for (const client of clients.table.all()) {
        found.push(clients.whole(client))
        // Phones get their answers in between.
        if (found.length % 100 === 0) yield
      }
      return found
    })
  }

  route('GET', 'clients/clientForContact/:id', contact, ({ params, person }) => {
    if (idFrom(params.id) !== person.id) throw forbidden()
    return people.clientsOf(person.id).flatMap((id) => {
      const client = clients.get(id)
      return client ? seenBy(person, client) : []
    })
  })

  for (const root of ['clients', 'api/v2/clients']) {
    route('GET', `${root}/:id`, all, ({ params, person }) =>
      seenBy(person, clients.whole(clients.readable(person, idFrom(params.id)))),
    )
    route('POST', root, creators, create)
    route('PUT', `${root}/:id`, office, change)
    route('POST', `${root}/releaseAllocatedVisits`, office, releasing(create))
    route('PUT', `${root}/releaseAllocatedVisits/:id`, office, releasing(change), { readAt: `${root}/:id` })
  }

  route('GET', 'clients/clientCustomData/:clientId/:key', staff, ({ params, person }) => {
    const client = clients.readable(person, idFrom(params.clientId))
    const value = Object.hasOwn(client.custom1, params.key!) && client.custom1[params.key!]
    if (!value) throw unknown(2000, 'The client has no such data')
    return { id: client.id, ...value }
  })

  const descriptionOf = ({ params }: Call) => {
    const clientId = clients.known(idFrom(params.clientId)).id
    const serviceId = idFrom(params.serviceId)
    if (serviceId === null) throw illegal('A service is missing')
    const stored = descriptions.where('clientId = ? and serviceId = ?', clientId, serviceId)[0]
    return stored ?? { clientId, serviceId, description: '' }
  }
  const describe = (call: Call) => {
    const stored = descriptionOf(call)
    const { clientId, serviceId } = stored
    const sent = { ...stored, ...recordFrom<ServiceDescriptionRecord>(call.body), clientId, serviceId }
    const entry = { ...sent, description: text(sent.description, 200) }
    return 'id' in stored
      ? descriptions.update({ ...entry, id: stored.id })
      : descriptions.insert({ ...entry, id: null })
  }

  const path = 'clients/serviceDescription/:clientId/:serviceId'
  route('GET', path, staff, descriptionOf)
  route('POST', path, office, describe)
  route('PUT', path, office, describe)
}
