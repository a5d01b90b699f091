import { now } from '../src/common/clock'
import type { Store, Table } from './store'

interface Sent {
  id: number
  kind: 'Email' | 'SMS' | 'Feedback'
  to: string
  text: string
  timestamp: number
}

/** What would be sent to people. Nothing is really sent, but it can be read here. */
export class Outbox {
  readonly #table: Table<Sent>

  constructor(store: Store) {
    this.#table = store.table<Sent>('outbox')
  }

  add(kind: Sent['kind'], to: string, text: string, timestamp = now()) {
    this.#table.insert({ kind, to, text, timestamp })
    for (const old of this.#table.all().slice(0, -500)) this.#table.delete(old.id)
  }

  /** The latest ones, newest first. */
  latest(count: number) {
    return this.#table.all().slice(-count).toReversed()
  }
}
