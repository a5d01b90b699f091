import type { MessageRecord } from '../src/model/message/MessageRecord'
import { idList, lists, type Store, type Table } from './store'

/** The messages of all clients' diaries. */
export class Diary {
  readonly table: Table<MessageRecord & { id: number }>

  constructor(store: Store) {
    this.table = store.table('messages', {
      clientId: (message) => message.client_id,
      timestamp: (message) => message.timestamp,
      targetUser: (message) => message.targetUser_id,
      taggedClients: (message) => idList(message.taggedClients),
      taggedUsers: (message) => idList(message.taggedUsers),
    })
  }

  /** Messages in a range that are about a client or tagged with the client, newest first. */
  of = (clientId: number, start: number, end: number) =>
    this.#about('clientId', 'taggedClients', clientId, start, end)

  /** The same for a carer. */
  ofCarer = (carerId: number, start: number, end: number) =>
    this.#about('targetUser', 'taggedUsers', carerId, start, end)

  /** Without the plus, SQLite would use the timestamp index and read everybody's messages of that time. */
  #about = (target: string, tagged: string, id: number, start: number, end: number) =>
    this.table
      .where(
        `(${target} = ? or ${lists('messages', tagged)}) and +timestamp >= ? and +timestamp < ?`,
        id,
        id,
        start,
        end,
      )
      .toSorted((one, other) => other.timestamp - one.timestamp || other.id - one.id)
}
