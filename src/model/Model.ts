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
  /** The change brings what the back end knows; the user has done nothing. */
  fromBackend?: boolean
  [other: string]: unknown
}

export interface SyncOptions extends ChangeOptions {
  /** Only after the back end has taken it does the change show here. */
  wait?: boolean
  /** The record as the back end has it: an update brings only what differs, so that colleagues' changes stay. */
  since?: object
  /** The `mark` that it had when it was read: the back end refuses an update with 412 when it has another by now. */
  over?: string | null
  /** What goes out again with the same mark is done once: the answer to the first try was lost. */
  once?: string
  signal?: AbortSignal
  timeout?: number
}

export interface Invalid {
  isValid: false
  /** Field path to message, so that a form can place each beside its field. */
  messages: Record<string, string>
}

export type Operation = 'read' | 'create' | 'update' | 'delete'
const methods = { read: 'GET', create: 'POST', update: 'PUT', delete: 'DELETE' } as const

/** What a record asks of its list. */
interface ListOfRecord {
  readonly models: readonly Model<any>[]
  url(): string
  add(record: Model<any>, options: { at: number }): unknown
  remove(record: Model<any>): void
  noteChange(record: Model<any>): void
  reindex(): void
}

/**
 * One record of the back end: its attributes in the names and forms of the wire, and its rules.
 * A screen that reads an attribute follows its changes. Subclasses declare no fields with a value (these would overwrite
 * what the constructor has filled): `declare` them and fill them in `setUp`.
 */
export abstract class Model<A extends object = Record<string, unknown>> {
  declare readonly attributes: A
  /** The list that this record belongs to, if any. */
  declare collection: ListOfRecord | null
  declare options: ChangeOptions
  /** By which the back end knows the state that was read last; not each address answers one. */
  declare mark?: string | null
  /** For each request under way the fields that were changed since it went out: they are newer than its answer. */
  #newerThanAnswer: Set<Set<string>> | null = null

  constructor(values: Partial<A> = {}, options: ChangeOptions = {}) {
    this.options = options
    this.collection = null
    const all = this.defaults()
    // Missing keys don't hide a default.
    for (const name in values)
      if (values[name] !== undefined) all[name] = this.#read(name, values[name], all) as A[typeof name]
    Object.defineProperty(this, 'attributes', { value: watched(all), enumerable: true })
    this.setUp(options)
  }

  /** A new object at each call: the record goes on to fill it. */
  protected defaults(): Partial<A> {
    return {}
  }

  /** Whether null may stand where the defaults have a nested record or a list. */
  protected keepsNull(): boolean {
    return false
  }

  /** Fields that always hold a list, where the defaults don't say so. */
  protected lists(): readonly string[] {
    return []
  }

  /** Fields that hold a time in milliseconds: some back ends send it as a text. */
  protected times(): readonly string[] {
    return []
  }

  /** Some back ends send null for a list or nested record in which there is nothing: an empty one takes its place. */
  #read(name: string, value: unknown, defaults?: Partial<A>) {
    if (typeof value === 'string' && /^-?\d+$/.test(value) && this.times().includes(name))
      return Number(value)
    if (value !== null) return value
    if (this.lists().includes(name)) return []
    if (this.keepsNull()) return value
    const empty = (defaults ?? this.defaults())[name as keyof A]
    return typeof empty === 'object' && empty !== null ? empty : value
  }

  /** What a subclass builds from the first attributes. */
  protected setUp(_options: ChangeOptions): void {}

  /** The address of the record's kind, without a closing slash. */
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

  /** Equal values change nothing on the screens; `changed` is told of them all the same. */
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

  /** Empties the record: every attribute goes, defaults do not come back. */
  clear(options: ChangeOptions = {}) {
    runInAction(() => {
      const attributes = this.attributes as Record<string, unknown>
      const changes = Object.fromEntries(Object.keys(attributes).map((name) => [name, undefined]))
      for (const name of Object.keys(attributes)) delete attributes[name]
      this.changed(changes, options)
    })
    return this
  }

  /** Told of every change, with the options that the change was made with, and what stood in the fields that are others now. */
  protected changed(
    _changes: Record<string, unknown>,
    _options: ChangeOptions,
    _former: Record<string, unknown> = {},
  ): void {}

  /** The attributes as they go over the wire, in an object of their own. */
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

  /** Runs every check on the record's value of its field; nothing when all pass. */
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

  /** Where an operation goes; a subclass may choose by the options. */
  protected address(_operation: Operation, _options: SyncOptions): string {
    return this.url()
  }

  /** What a request that writes brings. */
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
      headers: {
        ...(operation === 'update' && options.over ? { 'If-Match': options.over } : {}),
        ...(options.once ? { 'Idempotency-Key': options.once } : {}),
      },
      ...more,
    })
    if (operation === 'read') this.mark = answer.headers.get('ETag')
    return answer.data
  }

  /** What the answer to a request brings, without the fields that were changed here while it was under way. */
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
   * Sends the record, or with `since` its changes, and takes over what the back end answers. Values given here are checked, then set first; with
   * `wait` they show only after the answer, and a refusal leaves the record as it was.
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

  /**
   * Deletes the record on the back end; its list drops it at once, or with `wait` after the answer. One that a colleague has
   * deleted, or an earlier try without an answer, is gone as well.
   */
  async destroy(options: SyncOptions = {}): Promise<void> {
    await this.leaveListFor(async () => {
      if (this.isNew()) return
      try {
        await this.sync('delete', options)
      } catch (error) {
        if (!isNotThere(error)) throw error
      }
    }, options)
  }

  /** Takes the record off its list for a request that deletes it; a refusal puts it back. */
  protected async leaveListFor(send: () => Promise<unknown>, { wait }: SyncOptions) {
    const list = this.collection
    const place = list?.models.indexOf(this) ?? -1
    if (!wait) list?.remove(this)
    try {
      await send()
    } catch (error) {
      if (!wait && place >= 0) list?.add(this, { at: place })
      throw error
    }
    if (wait) list?.remove(this)
  }

  /** Tells that the user has changed this record; arms the unsaved-changes question if the screen allows it. */
  markDirty(userMsg?: string) {
    return dirtyState.markDirty(this, userMsg)
  }

  markClean() {
    dirtyState.markClean(this)
  }
}
