import { makeObservable, observableRef, runInAction } from 'mobx'
import type { Instant } from '../../common/dates'
import { requestList } from '../../common/http'
import type { Collection, Values } from '../../model/Collection'
import type { Model } from '../../model/Model'

export const pageSize = 10

/** A list that the back end sends in pages, newest entries first. */
export class PagedSource<M extends Model<any> = Model<any>> {
  /** All entries since this time are loaded: Infinity before the first page, -Infinity after the last one. */
  reach = Infinity
  #page = 0
  /** The next request asks for all pages from the first one. */
  #fromStart = false
  #deleted = new Set<number | null>()

  constructor(
    readonly list: Collection<M> & { options: { endTime?: Instant } },
    /** The field by which the back end orders the pages. */
    readonly sort: keyof M['attributes'] & string,
  ) {
    makeObservable(this, { reach: observableRef })
  }

  /** Makes the first load cover all pages up to this one. */
  beginWith(page: number) {
    this.#page = page
    this.#fromStart = true
  }

  /**
   * Loads the next page, or the same one again after a failure. Pages are counted from the time reached so far, because
   * times don't shift when a colleague deletes an entry.
   */
  async load() {
    const [page, fromStart] = [this.#page, this.#fromStart]
    const entries = await this.#ask({ sort: this.sort, fromStart, page, limit: pageSize })
    const isLast = entries.length < (fromStart ? page + 1 : 1) * pageSize
    const oldest = entries.at(-1)?.[this.sort] as number | undefined
    const reach = isLast ? -Infinity : oldest || this.reach
    // If more entries share a moment than a page holds, go on to the next page.
    const isOlder = reach < this.reach
    if (isOlder) this.list.options.endTime = reach + 1
    this.#page = isOlder ? 0 : page + 1
    this.#fromStart = false
    runInAction(() => {
      this.#add(entries)
      this.reach = reach
    })
  }

  /** Reloads the entries since a time, including new ones. The pages already loaded stay. */
  async refresh(since: number, endTime: Instant) {
    if (this.reach === Infinity) return
    const newest = Math.max(...this.list.map((record) => Number(record.attributes[this.sort] ?? 0)))
    const end = Math.min(since, newest)
    for (let page = 0; ; page++) {
      const entries = await this.#ask({ sort: this.sort, fromStart: false, page, limit: pageSize }, endTime)
      this.#add(entries)
      if (entries.length < pageSize || Number(entries.at(-1)![this.sort]) < end) return
    }
  }

  #add(entries: (Values<M> & { id: number })[]) {
    this.list.add(
      entries.filter(({ id }) => !this.#deleted.has(id)),
      { merge: true, fromBackend: true },
    )
  }

  async #ask(query: object, endTime = this.list.options.endTime) {
    const reached = this.list.options.endTime
    this.list.options.endTime = endTime
    const address = this.list.url()
    this.list.options.endTime = reached
    const fields = new URLSearchParams(Object.entries(query).map(([name, value]) => [name, String(value)]))
    return requestList<Values<M> & { id: number }>(`${address}${address.includes('?') ? '&' : '?'}${fields}`)
  }

  async delete(record: M) {
    await record.destroy({ wait: true })
    this.drop(record)
  }

  /** Removes an entry that is no longer stored, and keeps a late answer from bringing it back. */
  drop(record: M) {
    this.#deleted.add(record.id)
    this.list.remove(record)
  }
}
