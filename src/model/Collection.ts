import { makeObservable, observableRef, observableShallow, runInAction } from 'mobx'
import { now } from '../common/clock'
import { compareTexts } from '../common/compareTexts'
import { TIME_MINUTE } from '../common/constants'
import { dirtyState } from '../common/dirty'
import { request } from '../common/http'
import type { ChangeOptions, Model, SyncOptions } from './Model'

export interface AddOptions extends ChangeOptions {
  at?: number
  /** Merges the new values into the record with the same id, if the list has one. */
  merge?: boolean
}

/** The attributes with which a record of this class can be made. */
export type Values<M> = M extends { attributes: infer A } ? Partial<A> : never

interface FreshnessCallbacks {
  /** Called when the data was fresh enough. */
  noFetchRequired?: (list: Collection) => void
  /** Called when stale data begins to load again. */
  startedFetching?: (list: Collection) => void
}

/** What a list is sorted by. With several keys, the first that differs decides. */
export type SortKey = string | number | null | undefined | SortKey[]

/**
 * A list of records, sorted if it has a `comparator`. Screens that read it follow its changes. Subclasses define the class of
 * their records and their URL.
 */
export abstract class Collection<M extends Model<any> = Model<any>> {
  readonly models: M[] = []
  /** What the list was made with, such as its range. Subclasses declare their own options. */
  declare options: ChangeOptions
  /** When the list was last marked as fetched. Null: never, or marked stale since. */
  fetchTime: number | null = null
  /** Minutes after which the data counts as stale. */
  refreshInterval = 15
  #byId = new Map<string, M>()
  /** For each load of the whole list in progress: the ids of the records changed, added or removed since it began. */
  readonly #changedSince = new Set<Set<string>>()
  #isTakingAnswer = false
  /** Whether the list was marked stale while it was loading, which makes the answer out of date. */
  #isOutdated = false

  constructor(entries: (Values<M> | M)[] = [], options: ChangeOptions = {}) {
    makeObservable(this, { models: observableShallow, fetchTime: observableRef })
    this.options = options
    this.setUp(options)
    if (entries.length) this.add(entries, options)
  }

  protected setUp(_options: ChangeOptions): void {}

  /** Makes a record from attributes. */
  protected abstract make(values: Values<M>, options: ChangeOptions): M

  url(): string {
    throw new Error(`${this.constructor.name} has no address`)
  }

  /** The key that the list is sorted by. Without one, records keep the order in which they were added. */
  comparator(_record: M): SortKey {
    return null
  }

  /** The key that identifies an entry in its list. */
  protected keyOf(entry: Values<M>): number | string | null {
    return (entry as { id?: number | null }).id ?? null
  }

  get length() {
    return this.models.length
  }

  [Symbol.iterator]() {
    return this.models[Symbol.iterator]()
  }

  /** The record with that id, given as a number or a string of digits. */
  get(id: number | string | null | undefined): M | undefined {
    // Reading the length makes a screen follow additions and removals.
    return this.models.length && id != null ? this.#byId.get(String(id)) : undefined
  }

  at(index: number): M | undefined {
    return this.models.at(index)
  }

  has(record: M) {
    return this.models.includes(record)
  }

  map<T>(each: (record: M, index: number) => T): T[] {
    return this.models.map(each)
  }

  filter(test: (record: M) => boolean): M[] {
    return this.models.filter(test)
  }

  find(test: (record: M) => boolean): M | undefined {
    return this.models.find(test)
  }

  some(test: (record: M) => boolean): boolean {
    return this.models.some(test)
  }

  /** Adds records and returns them as listed here. One whose id is already here stays, and with `merge` takes the new values. */
  add(entries: Values<M> | M | (Values<M> | M)[], options: AddOptions = {}): M[] {
    return runInAction(() => {
      const fresh: M[] = []
      const result: M[] = []
      for (const entry of Array.isArray(entries) ? entries : [entries]) {
        const isRecord = this.#isRecord(entry)
        const id = this.keyOf(isRecord ? entry.attributes : entry)
        const known = id === null ? undefined : this.#byId.get(String(id))
        if (known) {
          if (options.merge && known !== entry) known.set(isRecord ? entry.toJSON() : entry, options)
          result.push(known)
          continue
        }
        if (isRecord && this.models.includes(entry)) continue
        const record = isRecord ? entry : this.make(entry, options)
        record.collection ??= this as never
        this.noteChange(record)
        if (id !== null) this.#byId.set(String(id), record)
        fresh.push(record)
        result.push(record)
      }
      if (options.at !== undefined) this.models.splice(options.at, 0, ...fresh)
      else if (fresh.length === 1 && result.length === 1) this.#place(fresh[0]!)
      else {
        this.models.push(...fresh)
        if (result.length) this.sort()
      }
      for (const record of fresh) this.added(record, options)
      return result
    })
  }

  remove(entries: M | M[], options: ChangeOptions = {}) {
    runInAction(() => {
      for (const record of Array.isArray(entries) ? [...entries] : [entries]) {
        const place = this.models.indexOf(record)
        if (place < 0) continue
        this.models.splice(place, 1)
        for (const [id, known] of this.#byId) if (known === record) this.#byId.delete(id)
        if (record.collection === (this as never)) record.collection = null
        this.noteChange(record)
        this.removed(record, options)
      }
    })
  }

  /** Makes the list hold exactly these entries: merges known ones, adds new ones and removes all others. */
  set(entries: (Values<M> | M)[], options: AddOptions = {}): M[] {
    return runInAction(() => {
      const stay = new Set(this.add(entries, { ...options, merge: true }))
      this.remove(
        this.models.filter((record) => !stay.has(record)),
        options,
      )
      return [...stay]
    })
  }

  /** Replaces everything. */
  reset(entries: (Values<M> | M)[] = [], options: AddOptions = {}) {
    runInAction(() => {
      for (const record of this.models) if (record.collection === (this as never)) record.collection = null
      this.models.splice(0)
      this.#byId.clear()
      this.add(entries, options)
    })
    return this
  }

  /** Call this when a record of the list has changed. */
  noteChange({ attributes }: M) {
    if (!this.#changedSince.size || this.#isTakingAnswer) return
    const id = String(this.keyOf(attributes))
    for (const changed of this.#changedSince) changed.add(id)
  }

  /** Call this when a record of the list has got its id, as on its first save. */
  reindex() {
    this.#byId = new Map()
    for (const record of this.models) {
      const id = this.keyOf(record.attributes)
      if (id !== null) this.#byId.set(String(id), record)
    }
  }

  sort() {
    if (!this.#isSorted() || this.models.length < 2) return
    const sorted = this.models
      .map((record) => ({ record, key: this.comparator(record) }))
      .sort((a, b) => compare(a.key, b.key))
      .map(({ record }) => record)
    if (sorted.every((record, index) => record === this.models[index])) return
    runInAction(() => this.models.splice(0, this.models.length, ...sorted))
  }

  /** Inserts one record in its place, so that adding records one by one doesn't sort the list each time. */
  #place(record: M) {
    let place = this.models.length
    if (this.#isSorted()) {
      const key = this.comparator(record)
      let first = 0
      while (first < place) {
        const middle = (first + place) >> 1
        if (compare(this.comparator(this.models[middle]!), key) > 0) place = middle
        else first = middle + 1
      }
    }
    this.models.splice(place, 0, record)
  }

  #isSorted() {
    return this.comparator !== Collection.prototype.comparator
  }

  protected added(_record: M, _options: ChangeOptions): void {}
  protected removed(_record: M, _options: ChangeOptions): void {}

  toJSON(): M['attributes'][] {
    return this.models.map((record) => record.toJSON())
  }

  /** Turns an answer of the back end into the entries of the list. */
  parse(answer: unknown): Values<M>[] {
    return answer as Values<M>[]
  }

  /** Loads the list. Some back ends send null for an empty one. Anything else that isn't a list is an error. */
  async fetch(options: SyncOptions & { reset?: boolean; changed?: Set<string> } = {}): Promise<this> {
    const { data } = await request(this.url(), { signal: options.signal, timeout: options.timeout })
    const answered: Values<M>[] | null = data === null ? null : this.parse(data)
    const entries = answered === null ? [] : answered
    if (!Array.isArray(entries)) throw new TypeError(`${this.constructor.name}: the answer holds no list`)
    const { reset, changed, ...change } = { ...options, fromBackend: true }
    const present = this.#withNewer(entries, changed)
    try {
      this.#isTakingAnswer = true
      if (reset) this.reset(present, change)
      else this.set(present, change)
    } finally {
      this.#isTakingAnswer = false
    }
    return this
  }

  /** A long list takes seconds to load. Records that were saved, loaded or deleted here in the meantime stay as they are. */
  #withNewer(answered: Values<M>[], changed?: Set<string>): (Values<M> | M)[] {
    if (!changed?.size) return answered
    const isChanged = (id: unknown) => changed.has(String(id))
    return [
      ...answered.filter((entry) => !isChanged(this.keyOf(entry))),
      ...this.models.filter(({ attributes }) => isChanged(this.keyOf(attributes))),
    ]
  }

  async #fetchWhole(options: SyncOptions) {
    const changed = new Set<string>()
    this.#changedSince.add(changed)
    try {
      await this.fetch({ ...options, changed })
    } finally {
      this.#changedSince.delete(changed)
    }
  }

  /** Reloads the list. Until the answer arrives, the current records stay visible. */
  async refresh(options: SyncOptions = {}) {
    this.#isOutdated = false
    await this.#fetchWhole(options)
    if (!this.#isOutdated) this.markFetched()
  }

  /** Whether the list was loaded within its refresh interval. */
  get isFresh() {
    return this.fetchTime !== null && now() - this.fetchTime <= this.refreshInterval * TIME_MINUTE
  }

  /** Loads the list if its data is older than the refresh interval. */
  async fetchIfRequired(options: SyncOptions & FreshnessCallbacks = {}): Promise<this> {
    const { noFetchRequired, startedFetching, ...fetchOptions } = options
    if (this.fetchTime === null) {
      await this.refresh(fetchOptions)
    } else if (!this.isFresh) {
      const before = this.fetchTime
      this.markFetched()
      startedFetching?.(this)
      try {
        await this.#fetchWhole(fetchOptions)
      } catch (error) {
        // The data is as old as before, so the next caller must load it again.
        runInAction(() => (this.fetchTime = before))
        throw error
      }
    } else {
      noFetchRequired?.(this)
    }
    return this
  }

  markFetchingRequired() {
    this.#isOutdated = true
    runInAction(() => (this.fetchTime = null))
  }

  markFetched() {
    runInAction(() => (this.fetchTime = now()))
  }

  /** Sends all records in one request. The answer may be empty and changes nothing here. */
  async save({ signal }: SyncOptions = {}): Promise<unknown> {
    const { data } = await request(this.url(), {
      method: 'PUT',
      json: this.toJSON(),
      signal,
      mayBeEmpty: true,
    })
    return data
  }

  markDirty(userMsg?: string) {
    return dirtyState.markDirty(this, userMsg)
  }

  markClean() {
    dirtyState.markClean(this)
  }

  #isRecord(entry: Values<M> | M): entry is M {
    return typeof (entry as Partial<M>).toJSON === 'function'
  }
}

/** Empty values come first, then smaller ones before larger ones. Texts are in alphabetical order. */
function compare(a: SortKey, b: SortKey): number {
  if (Array.isArray(a) && Array.isArray(b)) {
    for (const [place, key] of a.entries()) {
      const order = compare(key, b[place])
      if (order) return order
    }
    return 0
  }
  if (a == null || b == null) return Number(a != null) - Number(b != null)
  if (typeof a === 'string' && typeof b === 'string') return compareTexts(a, b)
  return a < b ? -1 : a > b ? 1 : 0
}
