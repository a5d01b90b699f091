import { Collection } from './Collection'
import type { Model } from './Model'

/** A shared list that fetches missing records by itself. */
export abstract class FetchingCollection<M extends Model<any>> extends Collection<M> {
  #pending = new Map<string, Promise<M>>()

  /** The record with that id, from the list or the back end. Callers who ask at the same time share one request. */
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

  /** The records with these ids, in the same order. Fails as soon as one can't be loaded. */
  async getOrFetchInIds(ids: (number | string)[]): Promise<M[]> {
    return Promise.all(ids.map((id) => this.getOrFetch(id)))
  }

  async #fetchOne(id: number): Promise<M> {
    const record = await this.make({ id } as never, {}).fetch()
    return this.add(record, { merge: true })[0]!
  }
}
