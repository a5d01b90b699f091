import { when } from 'mobx'
import { trackPouchError } from '../common/errorReports'
import { reqres, vent } from '../common/events'
import { RequestError } from '../common/http'
import { ESessionStateLoggedOut } from '../common/session'
import { isOthersSession } from '../common/signedIn'
import { vl } from '../common/vl'
import type { AddOptions, Collection } from '../model/Collection'
import type { ChangeOptions, Model, SyncOptions } from '../model/Model'
import type { PathValues } from '../model/paths'
import {
  isOwnWork,
  nextMarks,
  UNREAD,
  valuesOf,
  withOwnChange,
  type CachedDocument,
  type Marks,
} from './cachedDocument'
import { CarerChanges } from './CarerChanges'
import { DocumentStore, VL_Offline_Cache_DB_Name } from './DocumentStore'
import { isUnderWay } from './isUnderWay'
import { forgetLastFetchTimes } from './lastFetchTimes'
import { currentOwner, isSameOwner, type Owner } from './owner'
import { cacheHash, PouchSaveManager, type QueuedSaves, type Savable } from './PouchSaveManager'
import { rescueUnfinishedWork, restoreBegunReports, restoreQueuedWork } from './unfinishedWork'
import { findUnwritten, hasKeptUnwritten, keepUnwritten, takeUnwritten, type Unwritten } from './unwritten'
import { WriteSchedule } from './WriteSchedule'

declare module '../common/events' {
  interface Requests {
    'cache:isForeign': () => Promise<boolean>
    'cache:settled': () => Promise<void>
  }
}

/** @public */
export const EPouchManagerStateIdle = 'IDLE',
  EPouchManagerStateWaiting = 'WAIT',
  EPouchManagerStateProcessing = 'PROCESSING'

/** A record that can be cached. If it contains a carer's work, it has an owner. */
export type CachedRecord = Model<any> & Savable & { readonly owner?: Owner }

interface Waiting {
  record: CachedRecord
  owner: Owner
  /** The user has changed this object. Fetched data never replaces it. */
  isOwnChange: boolean
  /** The marks for the document that will contain this state. */
  marks: Marks
}

const ownerDocument = '_local/owner'

/**
 * The phone's copies of records, one document each under the record's address. Reads look here first and fall back to the back
 * end. The life of a carer's change:
 *
 * 1. Typed: the record calls `cacheMe` and waits here. If the page closes now, the change stays in local storage (unwritten.ts).
 * 2. Written: after a pause, the record's document has the change and the mark UNSAVED.
 * 3. Saved: `saveModel` puts the whole record into the save queue, which removes the mark.
 * 4. Sent: the queue repeats the newest save of a record until the back end accepts it, then deletes all its saves.
 *
 * Until the visit is ended and sent, no poll, answer or clean-up replaces what the carer has recorded. Before the cache passes to
 * another person, marked visits that aren't ended go into the queue (unfinishedWork.ts). Each document notes which changes of
 * each tab it has (cachedDocument.ts), so that a tab that writes late doesn't overwrite newer ones.
 */
export class PouchManager {
  readonly queue = new PouchSaveManager()
  readonly #store = new DocumentStore(VL_Offline_Cache_DB_Name, 10)
  /** The owner of the documents in the store, as last read. Null if that isn't known. */
  #owner: Owner | null = null
  /** What isn't in the store yet, by the record's hash. It stays here until it is written. */
  readonly #waiting = new Map<string, Waiting>()
  readonly #changes = new CarerChanges()
  readonly #schedule = new WriteSchedule(
    () => this.#flushQuietly(),
    () => this.#waiting.size > 0,
  )

  constructor() {
    const leave = () => {
      this.#keepUnwritten()
      void this.#flushQuietly()
    }
    // The same carer may unlock this tab after another one has signed in in a second tab.
    for (const event of ['login', 'login:onlineRestored'] as const)
      vent.on(event, () => void this.#changeQuietly(() => this.#changeOwner()))
    vent.on('logout', () => (vl.phoneApp ? leave() : void this.#changeQuietly(() => this.#clear())))
    vent.on('global:blur', leave)
    for (const event of ['pagehide', 'visibilitychange', 'blur']) globalThis.addEventListener?.(event, leave)
    reqres.setHandler('cache:isForeign', async () => {
      if (!this.#owner) await this.#schedule.settled()
      return this.#owner?.userId != null && !this.#isMine()
    })
    reqres.setHandler('cache:settled', () => this.#schedule.settled())
    // Whatever else the cache is asked for waits until this is done.
    void this.#changeQuietly(() => this.#open())
  }

  /**
   * Finds out whose documents the store holds, and passes it to the present user. The last change of user may have been
   * interrupted, or a browser's session may have ended while it was closed.
   */
  async #open() {
    await when(() => Boolean(vl.user))
    const { userId } = currentOwner()
    await this.#readOwner()
    if (userId === null) {
      this.#owner ??= currentOwner()
      if (!vl.phoneApp) await this.#clear()
      return
    }
    // A reload has interrupted the sign-in. The cache changes hands when the app completes it.
    if (localStorage.getItem('sessionState') === ESessionStateLoggedOut) return
    // Local storage may have lost the last hand-over when the app was killed.
    if (vl.phoneApp && this.#owner && !this.#isMine()) vent.fire('login:requestOnlineLogin')
    await this.#changeOwner()
  }

  state() {
    if (this.#schedule.isRunning) return EPouchManagerStateProcessing
    return this.#waiting.size ? EPouchManagerStateWaiting : EPouchManagerStateIdle
  }

  /** Changes and caches a record that doesn't cache its own changes. */
  setAndCache<A extends object>(record: Model<A> & Savable, values: PathValues<A>, options?: ChangeOptions) {
    record.set(values, options)
    this.cacheMe(record, options)
  }

  /** Adds a record to a list and caches it. @public */
  addAndCache<M extends CachedRecord>(list: Collection<M>, record: M, options?: AddOptions) {
    this.cacheMe(list.add(record, options)[0] ?? record, options)
  }

  /** Caches a record after a pause, unless the options say `doNotCache`. */
  cacheMe(record: CachedRecord, { doNotCache, fromBackend = false }: ChangeOptions = {}) {
    if (doNotCache || !hasAddress(record) || !this.#belongsHere(record)) return
    if (!fromBackend) this.#changes.add(cacheHash(record))
    this.#letWait(record, !fromBackend)
  }

  cacheCollection(records: Collection<any>, options: ChangeOptions = { fromBackend: true }) {
    for (const record of records.models) this.cacheMe(record as CachedRecord, options)
  }

  /** Caches a record that has just been created, so that no factory has it in a list yet. */
  cacheNewModel(record: CachedRecord) {
    this.cacheMe(record, { fromBackend: true })
  }

  /** Whether the record was opened although its copy on this device couldn't be read. */
  isUnread(record: CachedRecord) {
    return this.#changes.unread.has(cacheHash(record))
  }

  /** Puts a save into the queue. Resolves when the save and the record's copy are on the device. */
  async saveModel(record: Savable | CachedRecord): Promise<string> {
    const owner = 'owner' in record ? record.owner : undefined
    const id = await this.#changes.save(cacheHash(record), this.#putInQueue(record, owner))
    if (owner && this.#belongsHere(record as CachedRecord)) {
      this.#letWait(record as CachedRecord, true)
      await this.#flushQuietly()
    }
    return id
  }

  async #putInQueue(record: Savable, owner: Owner | undefined) {
    // Adds what is only in the copy on this device, if that can be read by now.
    if (this.#changes.unread.has(cacheHash(record))) await this.#flushQuietly()
    const saved = record.toJSON()
    const id = await this.queue.saveMe(record, owner)
    record.wasSaved?.(saved)
    return id
  }

  isInSaveQueue(hash: string) {
    return this.queue.isInSaveQueue(hash)
  }

  /**
   * The record from the cache, or else from the back end. With `refresh`, a copy from the cache is also refreshed in the
   * background. Even if the store can't be read or written, the user gets the record.
   */
  async fetchFromCacheOrHTTP<M extends CachedRecord>(
    record: M,
    options: SyncOptions = {},
    refresh = false,
  ): Promise<M> {
    await this.#flushQuietly()
    const hash = cacheHash(record)
    let found: object | undefined
    try {
      const store = this.#usable()
      // Changes that couldn't be written are newer than their document, and a waiting save is newer than the back end's answer.
      found = this.#waiting.get(hash)?.record.toJSON() as object | undefined
      found ??= await store.find<object>(record.url())
      found ??= (await this.queue.queuedSaves()).get(hash)?.data
    } catch (error) {
      trackPouchError('_handleDirtyModels', error, record.url())
      found = findUnwritten(record.url(), currentOwner())
      if (!found || UNREAD in found) this.#changes.unread.add(hash)
    }
    if (!found) return this.doFetch(record, options)
    record.set(valuesOf(found) as never, { ...options, doNotCache: true })
    if (refresh) this.doFetch(record, options).catch(() => undefined)
    return record
  }

  /** Applies changes from another tab to a record that is open here. `fresh` is an empty record to read them into. */
  async catchUp<M extends CachedRecord>(record: M, fresh: M) {
    const hash = cacheHash(record)
    const last = this.#changes.lastOf(hash)
    await this.fetchFromCacheOrHTTP(fresh)
    if (last === this.#changes.lastOf(hash)) record.set(fresh.toJSON(), { doNotCache: true })
  }

  /** Fetches from the back end and caches the answer. */
  async doFetch<M extends CachedRecord | Collection<any>>(what: M, options: SyncOptions = {}): Promise<M> {
    const owner = currentOwner()
    await what.fetch(options)
    // The user or the organisation has changed since this was requested.
    if (!isSameOwner(owner, currentOwner())) throw new RequestError('abort', { url: what.url() })
    if ('models' in what) this.cacheCollection(what)
    else this.cacheMe(what, { ...options, fromBackend: true })
    return what
  }

  /** The cache, after writing the waiting records as far as possible. */
  async getDB(): Promise<DocumentStore> {
    await this.#flushQuietly()
    return this.#usable()
  }

  /** The records whose address begins with the prefix ("visits/"), in their latest state on this device. */
  async copies<T extends object>(prefix: string): Promise<T[]> {
    const documents = await (await this.getDB()).withPrefix<T>(prefix)
    const copies = new Map(documents.map((document) => [document._id, valuesOf(document) as T]))
    for (const { record } of this.#waiting.values()) {
      if (record.url().startsWith(prefix)) copies.set(record.url(), record.toJSON() as T)
    }
    return [...copies.values()]
  }

  /**
   * Merges an answer of the back end into the copy on this device and into the record. `merge` gets the carer's latest copy, if
   * there is one, and the waiting saves, and returns the new state. It is called again if the carer changes something meanwhile.
   */
  async mergeIn<T extends object>(
    record: CachedRecord,
    merge: (copy: T | undefined, queued: QueuedSaves) => T,
  ) {
    let queued: QueuedSaves = new Map()
    let values: T | undefined
    let isStored: boolean
    let saves: number
    do {
      // An answer from before a save would undo it while the save is neither in the queue nor in the copy.
      await this.#changes.saved()
      saves = this.#changes.saves
      values = undefined
      isStored = false
      try {
        await this.#schedule.run(async () => {
          await this.#bringUpToDate().catch(() => undefined)
          if (!this.#belongsHere(record)) return
          this.#usable()
          queued = await this.queue.queuedSaves()
          await this.#store.update<CachedDocument>(record.url(), (stored) => {
            values = merge(stored && (valuesOf(stored) as T), queued)
            return { ...values, ...nextMarks(stored, {}) }
          })
          isStored = true
        })
      } catch (error) {
        trackPouchError('_handleDirtyModels', error, record.url())
      }
    } while (saves !== this.#changes.saves)
    if (!this.#belongsHere(record)) return
    const newer = this.#waiting.get(cacheHash(record))
    // If the copy can't be read, only the state on the screen is known.
    if (newer?.isOwnChange || !values) values = merge((newer?.record ?? record).toJSON() as T, queued)
    record.set(values as never, { doNotCache: isStored, fromBackend: true })
  }

  /**
   * Deletes the copy of a record unless it is still needed. `isNeeded` is also told whether the carer has changed it on this
   * device. Returns whether the copy is gone.
   */
  async removeFromCache<T extends object>(
    record: CachedRecord,
    isNeeded: (copy: T, queued: QueuedSaves, isOwnWork: boolean) => boolean = () => false,
  ): Promise<boolean> {
    const url = record.url()
    const hash = cacheHash(record)
    try {
      return await this.#schedule.run(async () => {
        await this.#bringUpToDate().catch(() => undefined)
        if (!this.#belongsHere(record)) return false
        const queued = await this.queue.queuedSaves()
        const stored = await this.#usable().find<T & Marks>(url)
        const waiting = this.#waiting.get(hash)
        const copy = (waiting?.record.toJSON() ?? stored ?? record.toJSON()) as T
        if (isNeeded(copy, queued, !!waiting?.isOwnChange || isOwnWork(stored))) return false
        this.#waiting.delete(hash)
        if (stored) await this.#store.delete([stored])
        return true
      })
    } catch (error) {
      trackPouchError('_removeFromCache', error, url)
      return false
    }
  }

  /** Writes all waiting records now. Fails if one of them could not be written. That record then keeps waiting. */
  async flush(): Promise<void> {
    await this.#schedule.run(() => this.#bringUpToDate())
  }

  #flushQuietly() {
    return this.flush().catch(() => undefined)
  }

  /** Whether the record is the current user's: not if the user of its screen has signed out, or if it arrives after that. */
  #belongsHere({ owner }: CachedRecord) {
    const present = currentOwner()
    if (owner && !isSameOwner(owner, present)) return false
    // The next carer may have signed in in another tab. From then on, the cache is theirs.
    return present.userId !== null && !isOthersSession()
  }

  #letWait(record: CachedRecord, isOwnChange: boolean) {
    const hash = cacheHash(record)
    const marks = isOwnChange ? this.#changes.marks(hash) : {}
    if (isOwnChange || !this.#waiting.get(hash)?.isOwnChange)
      this.#waiting.set(hash, { record, owner: currentOwner(), isOwnChange, marks })
    this.#schedule.writeSoon()
  }

  async #changeQuietly(work: () => Promise<void>) {
    await this.#schedule.run(work).catch((error) => trackPouchError('_logoutClean', error))
  }

  async #bringUpToDate() {
    let hasFailed = true
    try {
      if (isOthersSession()) {
        // Fetched records must not reach the next user's cache, and will be out of date when this user signs in again.
        for (const [hash, { isOwnChange }] of this.#waiting) if (!isOwnChange) this.#waiting.delete(hash)
        throw new Error('Somebody else has signed in')
      }
      // Another tab may have passed the store to somebody else, or a full disk may have made the browser empty it. Waiting saves then
      // return first, as they are older than these changes.
      await this.#readOwner()
      if (!this.#isMine())
        await this.#changeOwner().catch((error) => {
          trackPouchError('_logoutClean', error)
          throw error
        })
      await this.#writeWaiting()
      hasFailed = false
    } finally {
      // Changes that are kept outside the store must never be older than the store.
      if (hasFailed || hasKeptUnwritten()) this.#keepUnwritten()
    }
  }

  async #writeWaiting() {
    const batch = this.#waitingOf(this.#owner)
    const isFetched = batch.some(([, { isOwnChange }]) => !isOwnChange)
    const queued: QueuedSaves = isFetched ? await this.queue.queuedSaves().catch(() => new Map()) : new Map()
    let failure: unknown
    const write = async ([hash, waiting]: [string, Waiting]) => {
      try {
        const isWritten = await this.#write(hash, waiting, queued)
        // What has changed in the meantime goes on waiting.
        if (isWritten && this.#waiting.get(hash) === waiting) this.#waiting.delete(hash)
      } catch (error) {
        failure = error
        trackPouchError('_handleDirtyModels', error, waiting.record.url())
      }
    }
    await Promise.all(batch.map(write))
    if (failure) throw failure
  }

  #keepUnwritten() {
    // If the store can't be opened, its owner is unknown.
    const owner = this.#owner ?? currentOwner()
    keepUnwritten(owner, this.#unwritten(owner))
  }

  /** The carer's changes, in the form of their future documents. */
  #unwritten(owner: Owner): Unwritten[] {
    return this.#waitingOf(owner).flatMap(([hash, { record, isOwnChange, marks }]) => {
      const isSaving = this.#changes.isSaving(hash)
      // A new record is saved under an address that only its save knows.
      if (!isOwnChange || (isSaving && !record.id)) return []
      const document = {
        ...(record.toJSON() as object),
        ...marks,
        _id: record.url(),
      }
      return { document, savedUnder: isSaving ? hash : null }
    })
  }

  /** Returns false if the record must wait for a save in progress: its new state only counts once that save is stored. */
  async #write(hash: string, { record, isOwnChange, marks }: Waiting, queued: QueuedSaves) {
    let isWritten = true
    await this.#store.update<CachedDocument>(record.url(), (stored) => {
      isWritten = !this.#changes.isSaving(hash)
      const values = record.toJSON() as object
      if (isOwnChange) {
        const document = withOwnChange(stored, values, marks)
        // A save in progress may be waiting for what the copy adds.
        if (document && marks[UNREAD]) record.set(valuesOf(document) as never, { doNotCache: true })
        return isWritten ? document : null
      }
      if (!isWritten) return null
      // Fetched data may be older than the carer's last change. Only `mergeIn` can merge the two.
      const isOlder =
        stored && (queued.has(hash) || isUnderWay(valuesOf(stored)) || (record.owner && isOwnWork(stored)))
      return isOlder ? null : { ...values, ...nextMarks(stored, {}) }
    })
    if (isWritten || isOwnChange) this.#changes.unread.delete(hash)
    return isWritten
  }

  #waitingOf(owner: Owner | null) {
    return [...this.#waiting].filter(([, waiting]) => owner && isSameOwner(waiting.owner, owner))
  }

  /** Reads who owns the documents in the store, and adds changes that earlier pages could not write. */
  async #readOwner() {
    const stored = await this.#store.find<Owner>(ownerDocument)
    if (stored) {
      this.#owner = { root: stored.root, userId: stored.userId }
      await this.#takeUnwritten(this.#owner)
    }
    // The browser has emptied the store, and changes of its owner may still be waiting.
    else if (this.#owner?.userId) await this.#giveTo(this.#owner)
    else this.#owner = null
  }

  #takeUnwritten(owner: Owner) {
    return takeUnwritten(owner, this.#store, this.queue)
  }

  /** Passes the cache to the signed-in user. It is cleared first unless it is already theirs. */
  async #changeOwner() {
    const owner = currentOwner()
    await this.#readOwner()
    if (this.#owner && !isSameOwner(this.#owner, owner)) await this.#clear()
    await this.#giveTo(owner)
  }

  /** Gives a cleared store to its next owner, or completes their own one. */
  async #giveTo(owner: Owner) {
    await restoreBegunReports(this.#store, owner)
    await restoreQueuedWork(this.#store, this.queue, owner)
    await this.#store.update<CachedDocument>(ownerDocument, () => owner)
    this.#owner = owner
    await this.#takeUnwritten(owner)
  }

  /** Clears the cache, but only after unfinished documentation is safe in the save queue. */
  async #clear() {
    const owner = this.#owner
    if (!owner) return
    await this.#writeWaiting().catch((error) => trackPouchError('_doCacheDestoy, ignored', error))
    const unwritten = this.#unwritten(owner).map(({ document }) => document)
    await rescueUnfinishedWork(this.#store, this.queue, owner, unwritten)
    forgetLastFetchTimes()
    await this.#store.delete((await this.#store.identifiers()).filter(({ _id }) => !_id.startsWith('_')))
    for (const [hash] of this.#waitingOf(owner)) this.#waiting.delete(hash)
    this.#changes.clear()
  }

  /** While nobody is signed in, the documents stay with their owner. */
  #isMine() {
    const owner = currentOwner()
    return owner.userId === null || (this.#owner !== null && isSameOwner(owner, this.#owner))
  }

  #usable() {
    if (!this.#isMine()) throw new Error('The cache is not open, or it is another person’s')
    return this.#store
  }
}

function hasAddress(record: CachedRecord) {
  try {
    return Boolean(record.url())
  } catch {
    return false
  }
}
