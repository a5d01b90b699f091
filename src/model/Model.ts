import { compareStructural, runInAction } from 'mobx'
import { dirtyState } from '../common/dirty'
import { isNotThere } from '../common/errors'
import { request, type RequestOptions } from '../common/http'
import { ValidationError } from '../common/validationTexts'
import type { CheckResult } from '../common/validators'
import { changesSince } from './changesSince'
import { readPath, writePath, type Path, type PathValue, type PathValues } from './paths'
import { watched } from './watched'

export interface ChangeOptions {
  /** Keeps this change out of the phone's document cache. */
  doNotCache?: boolean
  /** The change comes from the back end, not from the user. */
  fromBackend?: boolean
  [other: string]: unknown
}

export interface SyncOptions
  extends ChangeOptions, Pick<RequestOptions, 'over' | 'once' | 'signal' | 'timeout'> {
  /** Shows the change here only once the back end has accepted it. */
  wait?: boolean
  /** The record as the back end has it. An update then sends only the differences, so that colleagues' changes are kept. */
  since?: object
}

export interface Invalid {
  isValid: false
  /** Messages by field path, so that a form can place each one beside its field. */
  messages: Record<string, string>
}

export type Operation = 'read' | 'create' | 'update' | 'delete'
const methods = { read: 'GET', create: 'POST', update: 'PUT', delete: 'DELETE' } as const

/** The part of a list that its records use. */
interface ListOfRecord {
  readonly models: readonly Model<any>[]
  url(): string
  add(record: Model<any>, options: { at: number }): unknown
  remove(record: Model<any>): void
  noteChange(record: Model<any>): void
  reindex(): void
}

/**
 * One record of the back end: its attributes, named and formatted as they are sent, and its rules. Screens that read an attribute
 * follow its changes. Don't give the fields of a subclass an initial value, which would overwrite what the constructor has set:
 * `declare` them and fill them in `setUp`.
 */
export abstract class Model<A extends object = Record<string, unknown>> {
  declare readonly attributes: A
  /** The list that this record belongs to, if any. */
  declare collection: ListOfRecord | null
  declare options: ChangeOptions
  /** Identifies the record's state at the last read. Not every address sends it. */
  declare mark?: string | null
  /** For each request in progress: the fields changed since it was sent, which are newer than its answer. */
  #newerThanAnswer: Set<Set<string>> | null = null

  constructor(values: Partial<A> = {}, options: ChangeOptions = {}) {
    this.options = options
    this.collection = null
    const all = this.defaults()
    // An undefined value doesn't override a default.
    for (const name in values)
      if (values[name] !== undefined) all[name] = this.#read(name, values[name], all) as A[typeof name]
    Object.defineProperty(this, 'attributes', { value: watched(all), enumerable: true })
    this.setUp(options)
  }

  /** Must return a new object on each call, because the record fills it. */
  protected defaults(): Partial<A> {
    return {}
  }

  /** Whether null is kept where the defaults have a nested record or a list. */
  protected keepsNull(): boolean {
    return false
  }

  /** Fields that always hold a list, although the defaults don't show it. */
  protected lists(): readonly string[] {
    return []
  }

  /** Fields that hold a time in milliseconds. Some back ends send it as text. */
  protected times(): readonly string[] {
    return []
  }

  /** Some back ends send null for an empty list or nested record: it becomes an empty one. */
  #read(name: string, value: unknown, defaults?: Partial<A>) {
    if (typeof value === 'string' && /^-?\d+$/.test(value) && this.times().includes(name))
      return Number(value)
    if (value !== null) return value
    if (this.lists().includes(name)) return []
    if (this.keepsNull()) return value
    const empty = (defaults ?? this.defaults())[name as keyof A]
    return typeof empty === 'object' && empty !== null ? empty : value
  }

  /** Lets a subclass build on the initial attributes. */
  protected setUp(_options: ChangeOptions): void {}

  /** The address shared by all records of this kind, without a trailing slash. */
  protected urlRoot(): string {
    const root = this.collection?.url()
    if (!root) throw new Error(`${this.constructor.name} has no address`)
    return root
  }

  url(): string {
    return this.isNew() ? this.urlRoot() : `${this.urlRoot()}/${encodeURIComponent(String(this.id))}`
  }

  get id(): number | null {
    return (this.attributes as { id?: number | null }).id ?? null
  }

  isNew() {
    return this.id === null
  }

  get<P extends Path<A>>(path: P): PathValue<A, P>
  get(path: string): unknown {
    return path.includes('.')
      ? readPath(this.attributes, path)
      : (this.attributes as Record<string, unknown>)[path]
  }

  /** Setting an equal value changes nothing on the screens, but still calls `changed`. */
  set<P extends Path<A>>(path: P, value: PathValue<A, P>, options?: ChangeOptions): this
  set(values: PathValues<A>, options?: ChangeOptions): this
  set(first: string | object, second?: unknown, third?: ChangeOptions): this {
    const changes = (typeof first === 'string' ? { [first]: second } : first) as Record<string, unknown>
    const options = (typeof first === 'string' ? third : (second as ChangeOptions)) ?? {}
    runInAction(() => {
      const attributes = this.attributes as Record<string, unknown>
      const former: Record<string, unknown> = {}
      const { id } = this
      for (const [path, value] of Object.entries(changes)) {
        const [top, ...rest] = path.split('.')
        const written = writePath(attributes[top!], rest, value)
        const next = options.fromBackend ? this.#read(top!, written) : written
        if (!compareStructural(attributes[top!], next)) {
          if (!(top! in former)) former[top!] = attributes[top!]
          attributes[top!] = next
        }
        if (!options.fromBackend) this.#newerThanAnswer?.forEach((names) => names.add(top!))
      }
      if (this.id !== id) this.collection?.reindex()
      this.collection?.noteChange(this)
      this.changed(changes, options, former)
    })
    return this
  }

  unset(name: keyof A & string, options: ChangeOptions = {}) {
    runInAction(() => {
      delete (this.attributes as Record<string, unknown>)[name]
      this.changed({ [name]: undefined }, options)
    })
    return this
  }

  /** Removes every attribute, without restoring the defaults. */
  clear(options: ChangeOptions = {}) {
    runInAction(() => {
      const attributes = this.attributes as Record<string, unknown>
      const changes = Object.fromEntries(Object.keys(attributes).map((name) => [name, undefined]))
      for (const name of Object.keys(attributes)) delete attributes[name]
      this.changed(changes, options)
    })
    return this
  }

  /** Called after every change, with its options and the former values of the fields that differ now. */
  protected changed(
    _changes: Record<string, unknown>,
    _options: ChangeOptions,
    _former: Record<string, unknown> = {},
  ): void {}

  /** The attributes as they are sent, in a new object. */
  toJSON(): A {
    return { ...this.attributes }
  }

  clone(): this {
    return new (this.constructor as new (values: A, options: ChangeOptions) => this)(
      structuredClone(this.toJSON()),
      {
        ...this.options,
        doNotCache: true,
      },
    )
  }

  /** Turns an answer of the back end into attributes. */
  parse(answer: unknown): Partial<A> {
    return answer ?? {}
  }

  /** The checks by field path; a save runs them first. */
  getValidators(): Partial<Record<string, (value: never) => CheckResult>> {
    return {}
  }

  /** @public */
  validateItem(field: string): CheckResult {
    const check = this.getValidators()[field] as ((value: unknown) => CheckResult) | undefined
    return check ? check.call(this, readPath(this.attributes, field)) : { isValid: true }
  }

  /** Runs each check on the value of its field. Returns nothing if all pass. */
  validateAllItems(checks: Partial<Record<string, (value: never) => CheckResult>>): Invalid | undefined {
    const messages: Record<string, string> = {}
    for (const [field, check] of Object.entries(checks)) {
      if (!check) continue
      const result = (check as (value: unknown) => CheckResult).call(this, readPath(this.attributes, field))
      if (!result.isValid) messages[field] = result.message ?? ''
    }
    return Object.keys(messages).length ? { isValid: false, messages } : undefined
  }

  validate(): Invalid | undefined {
    return this.validateAllItems(this.getValidators())
  }

  /** The address for an operation. Subclasses may choose it by the options. */
  protected address(_operation: Operation, _options: SyncOptions): string {
    return this.url()
  }

  /** The body of a create or update. */
  protected written({ since }: SyncOptions): Partial<A> {
    const record = this.toJSON()
    if (!since || this.isNew()) return record
    return Object.assign(changesSince(since, record), { id: this.id })
  }

  protected async sync(
    operation: Operation,
    options: SyncOptions,
    more: RequestOptions = {},
  ): Promise<unknown> {
    const answer = await request(this.address(operation, options), {
      method: methods[operation],
      isNew: operation === 'create',
      signal: options.signal,
      timeout: options.timeout,
      ...(operation === 'create' || operation === 'update' ? { json: this.written(options) } : {}),
      over: options.over,
      once: options.once,
      ...more,
    })
    if (operation === 'read') this.mark = answer.headers.get('ETag')
    return answer.data
  }

  /** The answer to a request, without the fields that were changed here while it was in progress. */
  async #answerTo(send: () => Promise<unknown>): Promise<PathValues<A>> {
    const newer = new Set<string>()
    const requests = (this.#newerThanAnswer ??= new Set())
    requests.add(newer)
    try {
      const answer = Object.entries(this.parse(await send()))
      return Object.fromEntries(answer.filter(([name]) => !newer.has(name) || name === 'id')) as PathValues<A>
    } finally {
      requests.delete(newer)
    }
  }

  async fetch(options: SyncOptions = {}): Promise<this> {
    this.set(await this.#answerTo(() => this.sync('read', options)), { ...options, fromBackend: true })
    return this
  }

  /**
   * Sends the record, or with `since` only its changes, and takes over the answer. Values given here are checked and set before
   * the request. With `wait` they are set only after the answer, so a refusal leaves the record as it was.
   */
  async save(values?: PathValues<A> | null, options: SyncOptions = {}): Promise<this> {
    const copy = values ? this.#with(values) : null
    const invalid = (copy ?? this).validate()
    if (invalid) throw new ValidationError(invalid.messages)
    if (values && !options.wait) this.set(values, options)
    const operation = this.isNew() ? 'create' : 'update'
    const answer = await this.#answerTo(() => (options.wait && copy ? copy : this).sync(operation, options))
    runInAction(() => {
      if (values && options.wait) this.set(values, options)
      this.set(answer, { ...options, fromBackend: true })
    })
    return this
  }

  #with(values: PathValues<A>) {
    const copy = this.clone()
    copy.collection = this.collection
    return copy.set(values, { doNotCache: true })
  }

  /** Deletes the record on the back end. Its list drops it at once, or with `wait` after the answer. */
  async destroy(options: SyncOptions = {}): Promise<void> {
    await this.leaveListFor(async () => {
      if (!this.isNew()) await this.sync('delete', options)
    }, options)
  }

  /**
   * Removes the record from its list for a request that deletes it, and puts it back if the request fails. It also counts as
   * deleted if a colleague, or an earlier try whose answer was lost, has already done so.
   */
  protected async leaveListFor(send: () => Promise<unknown>, { wait }: SyncOptions) {
    const list = this.collection
    const place = list?.models.indexOf(this) ?? -1
    if (!wait) list?.remove(this)
    try {
      await send()
    } catch (error) {
      if (!isNotThere(error)) {
        if (!wait && place >= 0) list?.add(this, { at: place })
        throw error
      }
    }
    if (wait) list?.remove(this)
  }

  /** Notes that the user has changed this record. Leaving the screen then asks about unsaved changes, if the screen allows it. */
  markDirty(userMsg?: string) {
    return dirtyState.markDirty(this, userMsg)
  }

  markClean() {
    dirtyState.markClean(this)
  }
}
