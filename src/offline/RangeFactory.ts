import { compareStructural } from 'mobx'
import { now } from '../common/clock'
import { TIME_HOUR } from '../common/constants'
import { trackPouchError } from '../common/errorReports'
import { reqres, vent } from '../common/events'
import { request } from '../common/http'
import { hasLiveSession } from '../common/session'
import { storage } from '../common/storage'
import { vl } from '../common/vl'
import type { Values } from '../model/Collection'
import type { CarerRange } from './carerRange'
import type { CarerRangeCollection } from './CarerRangeCollection'
import { getLastFetchTime, setLastFetchTime } from './lastFetchTimes'
import type { Ping } from './Ping'
import type { Pinger } from './Pinger'
import type { CachedRecord } from './PouchManager'
import { cacheHash, type QueuedSaves } from './PouchSaveManager'
import { pouchManager } from './theCache'

declare module '../common/events' {
  interface Events {
    'login:offlineLogin': []
    'login:onlineRestored': []
    'login:lockScreenRequestRejected': []
  }
}

interface Planned {
  plannedStartTime?: number | null
  plannedEndTime?: number | null
}

/** A record in a range. It can tell whether a poll reports something newer. */
type PolledRecord<Entry> = CachedRecord & { checkPingResults(entry: Entry): boolean }

/** Merges an answer of the back end into the copy on this device. */
export type Merge<Wire> = (copy: Wire | undefined, queued: QueuedSaves) => Wire

/** How long "nothing" counts as an answer. By the morning, the office may have planned what was missing in the evening. */
const emptyFor = 6 * TIME_HOUR

/** Remembers that the back end has nothing in a range. Without this, missing copies may also have been lost. */
function noteAnswer(range: CarerRangeCollection<any>, isEmpty: boolean) {
  if (isEmpty) storage.write({ id: range.url(), value: true, maxAge: emptyFor })
  else storage.remove(range.url())
}

function isKnownEmpty(range: CarerRangeCollection<any>) {
  const noted = storage.read(range.url())
  return noted !== undefined && Math.abs(now() - noted.createdAt) < emptyFor
}

/** The open range of a carer's records, with everything that is running for it. */
interface OpenRange<M extends PolledRecord<Entry>, Entry> {
  collection: CarerRangeCollection<M>
  pinger: Pinger<Ping<Entry>>
  /** Aborted when another range replaces this one. Late answers then change nothing. */
  life: AbortController
  /** Records that are being fetched, by key, so that the next poll doesn't request a slow answer again. */
  fetching: Map<string, Promise<void>>
  /** The poll entry with which each record was last fetched. */
  taken: Map<string, Entry>
}

/**
 * Loads a carer's range from the cache first and keeps it up to date by polling. It never touches what the carer has recorded and
 * the back end doesn't have yet.
 */
export abstract class RangeFactory<M extends PolledRecord<Entry>, Entry, Wire extends Planned = Values<M>> {
  #range: OpenRange<M, Entry> | null = null
  /** Whether the page is hidden or locked. A day that is loaded in the meantime isn't polled yet. */
  #isResting = Boolean(reqres.request('login:isLocked'))
  readonly #listening: (() => void)[]

  constructor(
    /** The prefix of the documents' addresses, such as "visits/". */
    private readonly prefix: string,
    private readonly fetchTimes: string,
  ) {
    const start = () => {
      this.#isResting = false
      this.#range?.pinger.start()
    }
    const stop = () => this.#rest()
    const startEvents = vl.phoneApp
      ? (['login', 'login:lockScreenRequestRejected', 'login:offlineLogin', 'login:onlineRestored'] as const)
      : (['global:focus'] as const)
    this.#listening = [
      ...startEvents.map((event) => vent.on(event, start)),
      ...(['global:blur', 'login:lockScreenActive'] as const).map((event) => vent.on(event, stop)),
      // Late answers for this carer must not reach the next carer's cache.
      vent.on('logout', () => this.close()),
    ]
  }

  /** These keys match a record with its entry in a poll. */
  protected abstract keyOf(record: M): string
  protected abstract keyOfEntry(entry: Entry, records: readonly M[]): string
  /** Creates a record that is only known from a poll. */
  protected abstract makeFrom(entry: Entry): M
  protected abstract prepareMerge(answer: Wire, record: M): Promise<Merge<Wire>> | Merge<Wire>
  /** Whether a record that the poll no longer lists must stay because of what the carer has recorded on it. */
  protected abstract isNeeded(copy: Wire, queued: QueuedSaves, isOwnWork: boolean, record: M): boolean

  /** Whether a copy on this device still belongs to the carer. An opened one may have been given to a colleague since. */
  protected isOwn(_copy: Wire): boolean {
    return true
  }

  /** Stops everything that is running. Must be called by the screen that created this factory. */
  destroy() {
    for (const end of this.#listening) end()
    this.close()
  }

  protected pollSoon() {
    if (!this.#isResting) this.#range?.pinger.start()
  }

  protected close() {
    this.#range?.life.abort()
    this.#range?.pinger.stop()
    this.#range = null
  }

  protected open(collection: CarerRangeCollection<M>, pinger: Pinger<Ping<Entry>>) {
    this.close()
    const range: OpenRange<M, Entry> = {
      collection,
      pinger,
      life: new AbortController(),
      fetching: new Map(),
      taken: new Map(),
    }
    this.#range = range
    pinger.events.on('ping:fetch', () => {
      collection.mark({ state: 'refreshing' })
      collection.events.fire('fetch')
    })
    pinger.events.on('ping:fail', (reason) => {
      collection.mark({ state: 'failed' })
      if (collection._fetchTimestamp === null) collection.events.fire('vl:noData')
      vent.fire('network:offline', reason)
    })
    pinger.events.on('ping:success', (_carer, _start, _end, ping) => {
      void this.#reconcile(range, ping.entries)
    })
    void this.#load(range)
  }

  #rest() {
    this.#isResting = true
    if (!this.#range) return
    const { collection, pinger } = this.#range
    pinger.stop()
    if (collection.state === 'refreshing') collection.mark({ state: 'ready' })
  }

  async #load(range: OpenRange<M, Entry>) {
    const { collection, pinger, life } = range
    const { signal } = life
    collection.mark({
      _fetchTimestamp: getLastFetchTime(this.fetchTimes, Number(collection.range.startTime)),
    })
    const copies = await this.#copiesIn(collection.range)
    if (signal.aborted) return
    try {
      if (copies.length) collection.add(copies as unknown[] as Values<M>[])
      else {
        await collection.fetch({ signal, doNotCache: true })
        const records = collection.models
        noteAnswer(collection, !records.length)
        await Promise.all(records.map((record) => this.takeIn(record, record.toJSON() as Wire, signal)))
        collection.sort()
        this.loaded(collection)
        if (!signal.aborted) this.#markFetched(collection)
      }
      if (signal.aborted) return
      // A visit that reaches into the day isn't the whole day, and without a session no poll can load the rest.
      if (collection._fetchTimestamp === null && !hasLiveSession()) throw new Error('Never fetched')
      collection.mark({ state: 'ready' })
    } catch {
      collection.mark({ state: 'failed' })
      if (!isKnownEmpty(collection)) collection.events.fire('vl:noData')
    }
    if (!signal.aborted && !this.#isResting) pinger.start(collection._fetchTimestamp === null ? 0 : undefined)
  }

  /** Called when a range was loaded from the back end. */
  protected loaded(_collection: CarerRangeCollection<M>): void {}

  /** An unreadable cache counts as an empty one. */
  async #copiesIn({ startTime, endTime }: CarerRange): Promise<Wire[]> {
    const [from, to] = [Number(startTime), Number(endTime)]
    const isIn = ({ plannedStartTime: start, plannedEndTime: end }: Wire) =>
      (start != null && start >= from && start < to) || (end != null && end > from && end <= to)
    try {
      return (await pouchManager.copies<Wire>(this.prefix)).filter((copy) => isIn(copy) && this.isOwn(copy))
    } catch (error) {
      trackPouchError('Range not read from the cache', error, this.prefix)
      return []
    }
  }

  #markFetched(collection: CarerRangeCollection<M>) {
    const time = now()
    collection.mark({ _fetchTimestamp: time })
    setLastFetchTime(this.fetchTimes, Number(collection.range.startTime), time)
    return time
  }

  async #reconcile(range: OpenRange<M, Entry>, entries: Entry[]) {
    const { collection, life } = range
    noteAnswer(collection, !entries.length)
    const listed = new Map(entries.map((entry) => [this.keyOfEntry(entry, collection.models), entry]))
    const removals: Promise<void>[] = []
    const followUps: Promise<void>[] = []
    for (const record of collection.models) {
      const key = this.keyOf(record)
      const entry = listed.get(key)
      listed.delete(key)
      if (!entry) removals.push(this.#drop(range, record))
      // Otherwise every poll would request a record in progress again, because it doesn't take over all of an answer.
      else if (record.checkPingResults(entry) && !compareStructural(range.taken.get(key), entry))
        followUps.push(this.#fetch(range, key, record, entry))
    }
    const areGone = Promise.all(removals)
    for (const [key, entry] of listed) followUps.push(areGone.then(() => this.#join(range, key, entry)))

    vent.fire('network:success')
    const isDone = await Promise.all([areGone, ...followUps]).then(
      () => true,
      () => false,
    )
    if (life.signal.aborted) return
    if (isDone) collection.mark({ _pingTimestamp: this.#markFetched(collection) })
    collection.mark({ state: isDone ? 'ready' : 'failed' })
    collection.events.fire(isDone ? 'allFetched' : 'fetchError')
  }

  async #drop({ collection, life }: OpenRange<M, Entry>, record: M) {
    const isGone = await pouchManager.removeFromCache<Wire>(record, (copy, queued, isOwnWork) =>
      this.isNeeded(copy, queued, isOwnWork, record),
    )
    if (isGone && !life.signal.aborted) collection.remove(record)
  }

  /** Adds a record that is only known from the poll, unless a record that had to stay is the same one without its id. */
  async #join(range: OpenRange<M, Entry>, key: string, entry: Entry) {
    const record = this.makeFrom(entry)
    if (range.life.signal.aborted) return
    if (!range.collection.some((known) => cacheHash(known) === cacheHash(record)))
      await this.#fetch(range, key, record, entry)
  }

  /** Fetches a new or changed record. A new one is then added to the range. */
  #fetch(range: OpenRange<M, Entry>, key: string, record: M, entry: Entry) {
    const { collection, fetching, taken } = range
    const { signal } = range.life
    const run = async () => {
      const told = this.makeFrom(entry)
      const isCurrent = await this.fetchInto(record, signal, told.url())
      if (signal.aborted) return
      if (isCurrent && this.keyOf(record) === this.keyOf(told)) taken.set(key, entry)
      if (collection.has(record)) collection.sort()
      else collection.add(record, { merge: true, doNotCache: true, fromBackend: true })
    }
    const running = fetching.get(key) ?? run().finally(() => fetching.delete(key))
    fetching.set(key, running)
    return running
  }

  /** Loads the back end's state into a record. An answer from before a save that was sent in the meantime changes nothing. */
  protected async fetchInto(record: M, signal?: AbortSignal, address = record.url()): Promise<boolean> {
    const isCurrent = pouchManager.queue.watch(record)
    const { data } = await request(address, { signal })
    await this.takeIn(record, record.parse(data) as Wire, signal, isCurrent)
    return isCurrent()
  }

  protected async takeIn(record: M, answer: Wire, signal?: AbortSignal, isCurrent = () => true) {
    const merge = await this.prepareMerge(answer, record)
    if (signal?.aborted) return
    await pouchManager.mergeIn<Wire>(record, (copy, queued) =>
      copy && !isCurrent() ? copy : merge(copy, queued),
    )
  }
}
