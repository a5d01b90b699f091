import type { MessageRecord } from '../src/model/message/MessageRecord'
import type { Store, Table } from './store'

/** The messages of all clients' diaries. */
export class Diary {
  readonly table: Table<MessageRecord & { id: number }>

  constructor(store: Store) {
    this.table = store.table('messages', {
      clientId: (message) => message.client_id,
      timestamp: (message) => message.timestamp,
    })
  }

  /** What concerns a client in a time, newest first: written about the client, or tagged with the client. */
  of(clientId: number, start: number, end: number) {
    return this.#between(start, end).filter(
      (message) => message.client_id === clientId || message.taggedClients.includes(clientId),
    )
  }

  /** The same for a carer. */
  ofCarer(carerId: number, start: number, end: number) {
    return this.#between(start, end).filter(
      (message) => message.targetUser_id === carerId || message.taggedUsers.includes(carerId),
    )
  }

  #between(start: number, end: number) {
    return this.table
      .where('timestamp >= ? and timestamp < ?', start, end)
      .toSorted((one, other) => other.timestamp - one.timestamp || other.id - one.id)
  }
}
