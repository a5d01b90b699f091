import { Collection } from './Collection'
import type { Model } from './Model'

/** A shared list that fetches a record by itself when it lacks it. */
export abstract class FetchingCollection<M extends Model<any>> extends Collection<M> {
  #pending = new Map<string, Promise<M>>()

  /** The record with that id, from the list or from the back end; one request at a time for each. */
  async getOrFetch(id: number | string): Promise<M> {
    const known = this.get(id)
    if (known) return known
    if (id == null || id === '') throw new TypeError(`${this.constructor.name}: an id is missing`)
    const key = String(id)
    let pending = this.#pending.get(key)
    if (!pending) {
      pending = this.#fetchOne(Number(id)).finally(() => this.#pending.delete(key))
      this.#pending.set(key, pending)
    }
    return pending
  }

  /** The records of all these ids, in their order; fails as soon as one can't be had. */
  async getOrFetchInIds(ids: (number | string)[]): Promise<M[]> {
    return Promise.all(ids.map((id) => this.getOrFetch(id)))
  }

  async #fetchOne(id: number): Promise<M> {
    const record = await this.make({ id } as never, {}).fetch()
    return this.add(record, { merge: true })[0]!
  }
}
