import { makeObservable, observableRef, runInAction } from 'mobx'
import { request } from '../../common/http'
import type { Collection, Values } from '../../model/Collection'
import type { Model } from '../../model/Model'

export const pageSize = 10

/** A list that the back end gives page by page, the newest entries first. */
export class PagedSource<M extends Model<any> = Model<any>> {
  /** Every entry from this time on is here: none before the first page, all of them after the last one. */
  reach = Infinity
  #page = 0
  /** The next answer holds all pages from the first one on. */
  #fromStart = false
  #deleted = new Set<number | null>()

  constructor(
    readonly list: Collection<M>,
    /** The field by which the back end orders the pages. */
    readonly sort: keyof M['attributes'] & string,
  ) {
    makeObservable(this, { reach: observableRef })
  }

  /** Has the first answer reach down to a page. */
  beginWith(page: number) {
    this.#page = page
    this.#fromStart = true
  }

  /** The next page. After a failure the same one is asked for again. */
  async load() {
    const [page, fromStart] = [this.#page, this.#fromStart]
    this.#fromStart = false
    try {
      const entries = await this.#ask({ sort: this.sort, fromStart, page, limit: pageSize })
      const isLast = entries.length < (fromStart ? page + 1 : 1) * pageSize
      const oldest = entries.at(-1)?.[this.sort] as number | undefined
      runInAction(() => {
        this.list.add(
          entries.filter(({ id }) => !this.#deleted.has(id)),
          { merge: true, fromBackend: true },
        )
        // A deletion has meanwhile moved entries from page to page: perhaps this answer lacks one.
        this.reach = isLast && !this.#fromStart ? -Infinity : oldest || this.reach
      })
      this.#page = page + 1
    } catch (error) {
      this.#fromStart ||= fromStart
      throw error
    }
  }

  async #ask(query: object) {
    const address = this.list.url()
    const fields = new URLSearchParams(Object.entries(query).map(([name, value]) => [name, String(value)]))
    const { data } = await request<(Values<M> & { id: number })[]>(
      `${address}${address.includes('?') ? '&' : '?'}${fields}`,
    )
    if (!Array.isArray(data)) throw new TypeError('A page of the diary holds no list')
    return data
  }

  /** Deletes an entry. All that is older moves up, over the edges of the pages: they are asked for again. */
  async delete(record: M) {
    const { id } = record
    this.#fromStart = true
    await record.destroy({ wait: true })
    this.#deleted.add(id)
    this.#fromStart = true
  }
}
