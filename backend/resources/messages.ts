import type { MessageRecord } from '../../src/model/message/MessageRecord'
import type { Backend, Call, Person } from '../backend'
import { asId, kept, readFields } from '../fields'
import { pageOf } from '../pages'
import { forbidden, illegal, unknown } from '../refusal'
import { admin, all, contact, office, staff } from '../roles'
import { idFrom, idsFrom, instantFrom, rangeOf, text } from '../wire'

const empty: Omit<MessageRecord, 'timestamp' | 'user_id'> = {
  id: null,
  value: '',
  client_id: null,
  targetUser_id: null,
  taggedClients: [],
  taggedUsers: [],
}

export function messages({ route, clients, people, diary, organisation, now }: Backend) {
  const { table } = diary

  function read<T extends MessageRecord>(body: unknown, stored: T): T {
    const message = readFields<MessageRecord>(body, stored, {
      value: (value) => text(value, 2500),
      timestamp: (value, before) => instantFrom(value) ?? before,
      client_id: asId,
      targetUser_id: asId,
      type: (value) => text(value) || undefined,
      taggedClients: idsFrom,
      taggedUsers: idsFrom,
      id: kept,
      user_id: kept,
    })
    if (!message.value.trim()) throw illegal('The message is empty')
    return message as T
  }

  /** Contacts may write about their own clients, if the organisation allows it. */
  function mayWrite(person: Person, message: MessageRecord) {
    if (person.role === 'ROLE_CONTACT') {
      if (!organisation.isOn('contactViewShowMessageInput')) throw forbidden()
      for (const id of [message.client_id, ...message.taggedClients]) clients.readable(person, id)
    } else if (message.client_id !== null) clients.known(message.client_id)
  }

  const known = ({ params }: Call) => {
    const message = table.get(idFrom(params.id))
    if (!message) throw unknown(2000, 'There is no such message')
    return message
  }

  route('GET', 'messages/range/:clientId/:start/:end', all, ({ params, query, person }) => {
    const client = clients.readable(person, idFrom(params.clientId))
    // If the client is only tagged, the message is about somebody else: a neighbour's fall doesn't concern this client's
    // contacts.
    const messages = diary.of(client.id, ...rangeOf(params))
    return pageOf(
      messages.filter(({ client_id }) => clients.isReadable(person, client_id)),
      query,
    )
  })

  route('GET', 'messages/range/carer/:carerId/:start/:end', office, ({ params, query }) => {
    const carerId = people.known(params.carerId)
    return pageOf(diary.ofCarer(carerId, ...rangeOf(params)), query)
  })

  route('POST', 'messages', [...staff, ...contact], ({ body, person }) => {
    const message = read(body, { ...empty, timestamp: now(), user_id: null })
    mayWrite(person, message)
    return table.insert({ ...message, id: null, user_id: person.id })
  })

  route('PUT', 'messages/:id', all, (call) => {
    const stored = known(call)
    if (stored.user_id !== call.person.id) throw forbidden()
    const message = { ...read(call.body, stored), id: stored.id }
    mayWrite(call.person, message)
    return table.update(message)
  })

  route('DELETE', 'messages/:id', all, (call) => {
    const { id, user_id } = known(call)
    if (user_id !== call.person.id && !admin.includes(call.person.role)) throw forbidden()
    table.delete(id)
  })
}
