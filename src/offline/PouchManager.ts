import { backendRoot } from '../common/backendRoot'
import { startTimer, stopTimer } from '../common/clock'
import { trackPouchError } from '../common/errorReports'
import { reqres, vent } from '../common/events'
import { vl } from '../common/vl'
import type { Collection } from '../model/Collection'
import type { ChangeOptions, Model, SyncOptions } from '../model/Model'
import { DocumentStore, isConflict, VL_Offline_Cache_DB_Name, type Document } from './DocumentStore'
import { isUnderWay } from './isUnderWay'
import { cacheHash, PouchSaveManager, type Savable } from './PouchSaveManager'

export const EPouchManagerStateIdle = 'IDLE'
export const EPouchManagerStateWaiting = 'WAIT'
export const EPouchManagerStateProcessing = 'PROCESSING'

/** Writes wait until the user pauses this long ... */
export const EPouchManagerWaitDelay = 1500
/** ... but never longer than this after the first change. */
export const longestWait = 5000

type CachedRecord = Model<any> & Savable

interface Waiting {
  record: CachedRecord
  /** The user has changed this object; what a fetch brings never takes its place. */
  isOwnChange: boolean
}

/** A mark on the document of a record that holds changes of the carer's which are in no queued save yet. */
export const UNSAVED = 'vl_unsaved'

/** Whose documents these are. Ids mean something only at one back end. */
interface Owner {
  root: string
  userId: number | null
}

const ownerDocument = '_local/owner'

/**
 * The phone's copies of records, one document each under the record's address. Changes are written behind the screens'
 * backs; reads answer from here first and fall back to the back end.
 */
export class PouchManager {
  readonly queue = new PouchSaveManager()
  readonly #store = new DocumentStore(VL_Offline_Cache_DB_Name, 10)
  #waiting = new Map<string, Waiting>()
  #timer: unknown = null
  #burstTimer: unknown = null
  #processing: Promise<void> | null = null
  /** Another person's documents could not be cleared away yet: nobody may see them. */
  #isBlocked = false
  /** Own changes by hash: the number of the last one, and of the last one that a queued save holds. */
  readonly #changes = new Map<string, { last: number; queued: number }>()

  constructor() {
    vent.on('login', () => void this.#changeOwner())
    vent.on('logout', () => void (vl.phoneApp ? this.#flushQuietly() : this.#wipe()))
    vent.on('global:blur', () => void this.#flushQuietly())
    globalThis.addEventListener?.('pagehide', () => void this.#flushQuietly())
    reqres.setHandler('cache:isForeign', () => this.isForeign())
    reqres.setHandler('cache:settled', () => this.#processing?.catch(() => undefined) ?? Promise.resolve())
    // The last change of user may have been cut short, or a browser's session may have ended while it was closed.
    if (signedInUser()) void this.#changeOwner()
    else if (!vl.phoneApp) void this.#wipe()
  }

  state() {
    if (this.#processing) return EPouchManagerStateProcessing
    return this.#waiting.size ? EPouchManagerStateWaiting : EPouchManagerStateIdle
  }

  /** Queues a record for writing, unless the options say `doNotCache`. */
  cacheMe(record: CachedRecord, { doNotCache, fromBackend = false }: ChangeOptions = {}) {
    if (doNotCache || !hasAddress(record)) return
    const hash = cacheHash(record)
    if (!fromBackend) {
      const known = this.#changes.get(hash) ?? { last: 0, queued: 0 }
      known.last++
      this.#changes.set(hash, known)
    }
    this.#queue(hash, { record, isOwnChange: !fromBackend })
  }

  cacheCollection(records: Collection<any>, options: ChangeOptions = { fromBackend: true }) {
    for (const record of records.models) this.cacheMe(record as CachedRecord, options)
  }

  /** Queues a record that no factory's list holds: one that has just been created. */
  cacheNewModel(record: CachedRecord) {
    this.cacheMe(record, { fromBackend: true })
  }

  /** Queues the save; resolves when it is on the device. */
  async saveModel(record: Savable, options?: { root?: string }): Promise<string> {
    const hash = cacheHash(record)
    const covered = this.#changes.get(hash)?.last
    const id = await this.queue.saveMe(record, options)
    if (covered !== undefined) {
      this.#changes.get(hash)!.queued = covered
      // The next write takes the mark off the document.
      this.#queue(hash, { record: record as CachedRecord, isOwnChange: true })
    }
    return id
  }

  isInSaveQueue(hash: string) {
    return this.queue.isInSaveQueue(hash)
  }

  /**
   * The record from the cache, else from the back end. With `refresh` a copy from the cache is also fetched anew in the
   * background. An unwritable or unreadable store never keeps the record from the user.
   */
  async fetchFromCacheOrHTTP<M extends CachedRecord>(
    record: M,
    options: SyncOptions = {},
    refresh = false,
  ): Promise<M> {
    await this.#flushQuietly()
    // What could not be written is newer than its document.
    const waiting = this.#waiting.get(cacheHash(record))?.record
    let found: object | undefined
    try {
      found = waiting ? (waiting.toJSON() as object) : await this.#usable().find<object>(record.url())
    } catch (error) {
      trackPouchError('_handleDirtyModels', error, record.url())
    }
    if (!found) return this.doFetch(record, options)
    record.set(valuesOf(found) as never, { ...options, doNotCache: true })
    if (refresh) this.doFetch(record, options).catch(() => undefined)
    return record
  }

  /** Fetches from the back end and caches what has come. */
  async doFetch<M extends CachedRecord | Collection<any>>(what: M, options: SyncOptions = {}): Promise<M> {
    await what.fetch(options)
    if ('models' in what) this.cacheCollection(what)
    else this.cacheMe(what, { ...options, fromBackend: true })
    return what
  }

  /** The cache, after what waited has been written as far as that was possible. */
  async getDB(): Promise<DocumentStore> {
    await this.#flushQuietly()
    return this.#usable()
  }

  #usable() {
    if (this.#isBlocked) throw new Error('The cache holds documents of another person')
    return this.#store
  }

  async removeFromCache(record: CachedRecord) {
    const url = record.url()
    this.#waiting.delete(cacheHash(record))
    await this.#flushQuietly()
    try {
      const document = await this.#store.find(url)
      if (document) await this.#store.delete([document])
    } catch (error) {
      trackPouchError('_removeFromCache', error, url)
    }
  }

  /** Whether the cache holds documents of another user or organisation than the one now signed in. */
  async isForeign(): Promise<boolean> {
    const owner = await this.#store.find<Owner>(ownerDocument).catch(() => undefined)
    if (owner) return owner.root !== backendRoot() || owner.userId !== signedInUser()
    const documents = await this.#store.identifiers().catch(() => [])
    return documents.some(isData)
  }

  /** Writes what waits, now. Fails when a record could not be written; it then goes on waiting. */
  async flush(): Promise<void> {
    if (this.#waiting.size) await this.#process(() => this.#writeWaiting())
    else await this.#processing
  }

  #flushQuietly() {
    return this.flush().catch(() => undefined)
  }

  #queue(hash: string, next: Waiting) {
    const known = this.#waiting.get(hash)
    if (!known || next.isOwnChange || !known.isOwnChange) this.#waiting.set(hash, next)
    this.#schedule()
  }

  #schedule() {
    if (this.#processing || !this.#waiting.size) return
    stopTimer(this.#timer)
    const write = () => void this.#flushQuietly()
    this.#timer = startTimer(write, EPouchManagerWaitDelay)
    this.#burstTimer ??= startTimer(write, longestWait)
  }

  /** One batch or wipe at a time; those who ask meanwhile wait for it. */
  async #process(work: () => Promise<void>) {
    stopTimer(this.#timer)
    stopTimer(this.#burstTimer)
    this.#burstTimer = null
    const earlier = this.#processing
    const run = (earlier ? earlier.catch(() => undefined) : Promise.resolve()).then(work)
    this.#processing = run
    try {
      await run
    } finally {
      if (this.#processing === run) {
        this.#processing = null
        this.#schedule()
      }
    }
  }

  async #writeWaiting() {
    const batch = [...this.#waiting]
    this.#waiting = new Map()
    // A copy that a fetch has filled leaves alone what the carer has recorded and the back end doesn't have yet.
    const isFetched = batch.some(([, { isOwnChange }]) => !isOwnChange)
    const queued = isFetched ? await this.queue.queuedHashes() : new Set<string>()
    const results = await Promise.allSettled(
      batch.map(([hash, { record, isOwnChange }]) =>
        this.#write(hash, record, isOwnChange, queued.has(hash)),
      ),
    )
    let failure: unknown
    for (const [place, result] of results.entries()) {
      if (result.status === 'fulfilled') continue
      const [hash, waiting] = batch[place]!
      failure = result.reason
      trackPouchError('_handleDirtyModels', failure, waiting.record.url())
      // A change that has come meanwhile is newer.
      if (!this.#waiting.has(hash)) this.#waiting.set(hash, waiting)
    }
    if (failure) throw failure
  }

  async #write(hash: string, record: CachedRecord, isOwnChange: boolean, isQueued: boolean) {
    const store = this.#usable()
    for (;;) {
      const _id = record.url()
      const stored = await store.find<Record<string, unknown>>(_id)
      const changes = this.#changes.get(hash)
      const isUnsaved = changes ? changes.last > changes.queued : Boolean(stored?.[UNSAVED])
      const values = {
        ...(record.toJSON() as object),
        _id,
        _rev: stored?._rev,
        [UNSAVED]: isUnsaved || undefined,
      }
      if (stored && !isOwnChange && (isUnsaved || isQueued)) return
      try {
        await store.put(values)
        return
      } catch (error) {
        // Another tab has written in between.
        if (!isConflict(error)) throw error
      }
    }
  }

  /** Clears the cache for the person who has just signed in, unless it is theirs. */
  async #changeOwner() {
    await this.#process(async () => {
      if (await this.isForeign()) await this.#clear()
      const owner: Owner = { root: backendRoot(), userId: signedInUser() }
      const stored = await this.#store.find<Owner>(ownerDocument)
      await this.#store.put({ ...owner, _id: ownerDocument, _rev: stored?._rev })
    }).catch((error) => trackPouchError('_logoutClean', error))
  }

  #wipe() {
    return this.#process(() => this.#clear()).catch((error) => trackPouchError('_logoutClean', error))
  }

  /**
   * Empties the cache. Unfinished documentation first goes into the save queue, for the back end that it belongs to.
   * Until all of that has worked, nothing is deleted and nobody reads the cache.
   */
  async #clear() {
    await this.#writeWaiting().catch((error) => trackPouchError('_doCacheDestoy, ignored', error))
    this.#isBlocked = true
    const { root } = (await this.#store.find<Owner>(ownerDocument)) ?? {}
    const visits = new Map<string, Record<string, unknown>>()
    for (const document of await this.#store.withPrefix<Record<string, unknown>>('visits/')) {
      if (document[UNSAVED]) visits.set(document._id, valuesOf(document))
    }
    // What could not be written is newer than its document.
    for (const { record, isOwnChange } of this.#waiting.values()) {
      if (isOwnChange) visits.set(record.url(), record.toJSON() as Record<string, unknown>)
    }
    for (const [url, visit] of visits) {
      if (!url.startsWith('visits/') || !isUnderWay(visit)) continue
      await this.queue.saveMe({ toJSON: () => visit, url: () => url, id: Number(visit.id) }, { root })
    }
    await this.#store.delete((await this.#store.identifiers()).filter(isData))
    this.#changes.clear()
    this.#waiting.clear()
    this.#isBlocked = false
  }
}

const signedInUser = () => vl.user?.id ?? null
const isData = ({ _id }: Document) => !_id.startsWith('_')

function hasAddress(record: CachedRecord) {
  try {
    return Boolean(record.url())
  } catch {
    return false
  }
}

/** A document's values, without what belongs to the store. */
function valuesOf(document: object): Record<string, unknown> {
  const { _id, _rev, [UNSAVED]: _mark, ...values } = document as Record<string, unknown>
  return values
}
