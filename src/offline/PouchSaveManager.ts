import { backendRoot } from '../common/backendRoot'
import { now, startTimer, stopTimer } from '../common/clock'
import { trackErrorMsg, trackPouchError } from '../common/errorReports'
import { vent } from '../common/events'
import { isAbort, request, RequestError } from '../common/http'
import { getPropertyValue, isPropertyEnabled } from '../common/properties'
import { EPropertyKnowsContract, EPropertyMobileSaveQueueInterval } from '../common/propertyNames'
import { hasLiveSession, makeMark } from '../common/session'
import { withLock } from '../platform/locks'
import { currentOwner, type Owner } from './owner'
import { numberOf, QueueStore, type Entry, type StoredEntry } from './QueueStore'

declare module '../common/events' {
  interface Events {
    /** The back end has accepted a queued save. The name ends with the record's address. */
    [stop: `cache:save:stop:${string}`]: []
  }
}

/** @public */
export const EPouchSaveManagerStateIdle = 'IDLE',
  EPouchSaveManagerStateWaiting = 'WAIT',
  EPouchSaveManagerStateProcessing = 'PROCESSING'

/** How long to wait after a failed pass, unless the organisation has set another time. @public */
export const HandleSaveLoopTriggerTimeout = 90_000
const restAfterSave = 200
/** How long to wait after a failed pass if the network seems to be back. */
const restAfterFailure = 10_000

type State =
  | typeof EPouchSaveManagerStateIdle
  | typeof EPouchSaveManagerStateWaiting
  | typeof EPouchSaveManagerStateProcessing

/** What can be saved through the queue. */
export interface Savable {
  toJSON(): object
  url(): string
  id: number | null
  getCacheHash?(): string
  /** Called when a save with these values is on the device. */
  wasSaved?(values: object): void
}

export const cacheHash = (record: Savable) => record.getCacheHash?.() ?? record.url()

/** The newest waiting save of each record, by its hash. */
export type QueuedSaves = Map<string, StoredEntry>

/**
 * The phone's save queue. For the carer, a save is done once it is written here. It is then sent to the back end, at once and
 * repeatedly until it is accepted, even after restarts, sign-outs and changes of user.
 */
export class PouchSaveManager {
  readonly #store = new QueueStore()
  #state: State = EPouchSaveManagerStateIdle
  #timer: unknown = null
  #hasNewSaves = false
  #failedAt = -Infinity
  #reading: Promise<QueuedSaves> | null = null
  #writing: Promise<unknown> = Promise.resolve()
  /** Refusals that were already reported, so that a save that is refused for days is only reported once. */
  readonly #reported = new Set<string>()
  /** How many saves of each record the back end has accepted since this page was opened. */
  readonly #taken = new Map<string, number>()

  constructor() {
    this.#setRetryTimer()
    // Another tab may have been closed before it could send what it had saved.
    for (const event of ['login', 'login:onlineRestored', 'global:focus'] as const)
      vent.on(event, () => void this.#pass())
    vent.on('network:back', () => {
      // If saves fail while other requests succeed, the network seems to be back after each of those.
      const sinceFailure = Math.abs(now() - this.#failedAt)
      this.#passSoon(Math.max(restAfterSave, restAfterFailure - sinceFailure))
    })
  }

  state(): State
  state(asked: State): boolean
  state(asked?: State) {
    return asked ? asked === this.#state : this.#state
  }

  /**
   * Queues a save of the record's current state. Resolves with the entry's identifier once it is on the device, and fails if it
   * could not be stored. `cache:save:stop:<url>` is fired when the back end has the change.
   */
  async saveMe(record: Savable, owner: Owner = currentOwner()): Promise<string> {
    const url = record.url()
    const { before, ...data } = structuredClone(record.toJSON()) as Record<string, unknown>
    const entry: Entry = {
      method: record.id ? 'PUT' : 'POST',
      url,
      hash: cacheHash(record),
      createdAt: now(),
      ...owner,
      // After this save, nothing has been changed yet.
      data: before ? { ...data, before: {} } : data,
      ...(before ? { change: { mark: makeMark(), before } } : {}),
    }
    const written = this.#writing.then(() => this.#store.add(entry))
    this.#writing = written.catch(() => undefined)
    try {
      const id = await written
      this.#reading = null
      this.#passSoon()
      return id
    } catch (error) {
      trackPouchError(
        `Failed to push to save queue: ${(error as { status?: number }).status ?? ''}`,
        error,
        url,
      )
      throw error
    }
  }

  /** Whether a save with that hash is still waiting for the current back end. */
  async isInSaveQueue(hash: string): Promise<boolean> {
    try {
      // All rows of a day ask at the same moment. Reading the entries once for all of them is far faster than using the index.
      const reading = (this.#reading ??= this.queuedSaves())
      return (await reading.finally(() => (this.#reading = null))).has(hash)
    } catch (error) {
      trackPouchError(`isInSaveQueue${hash}`, error, hash)
      throw error
    }
  }

  /** Call this before requesting a record. The returned function tells whether the answer includes all saves sent since. */
  watch(record: Savable): () => boolean {
    const hash = cacheHash(record)
    const taken = this.#taken.get(hash)
    return () => this.#taken.get(hash) === taken
  }

  /** The saves that are waiting for the current back end. */
  async queuedSaves(): Promise<QueuedSaves> {
    return new Map((await this.#entries()).map((entry) => [entry.hash, entry]))
  }

  /** The entries for the current back end, oldest first. They are sorted by number, because the clock may have been changed. */
  async #entries(): Promise<StoredEntry[]> {
    const root = backendRoot()
    const entries = await this.#store.read()
    return entries.filter((entry) => entry.root === root).sort((a, b) => numberOf(a) - numberOf(b))
  }

  /** Sends a new save only after the carer was told that it is safe, because sending would delay that on an old phone. */
  #passSoon(rest = restAfterSave) {
    if (this.#state === EPouchSaveManagerStateProcessing) this.#hasNewSaves = true
    else this.#setTimer(rest)
  }

  async #pass() {
    if (this.#state === EPouchSaveManagerStateProcessing) {
      this.#hasNewSaves = true
      return
    }
    if (!hasLiveSession()) {
      this.#setRetryTimer()
      return
    }
    stopTimer(this.#timer)
    this.#state = EPouchSaveManagerStateProcessing
    let isAllSent = false
    try {
      isAllSent = await withLock('velmora-save-queue', () => this.#sendAll())
    } catch (error) {
      trackPouchError('Save queue HTTP push error', error)
    }
    const goOn = isAllSent && this.#hasNewSaves
    this.#hasNewSaves = false
    this.#state = EPouchSaveManagerStateIdle
    if (goOn) void this.#pass()
    else if (!isAllSent) {
      this.#failedAt = now()
      this.#setRetryTimer()
    }
  }

  #setRetryTimer() {
    const seconds = Number(getPropertyValue(EPropertyMobileSaveQueueInterval))
    this.#setTimer(seconds > 0 ? seconds * 1000 : HandleSaveLoopTriggerTimeout)
  }

  #setTimer(delay: number) {
    stopTimer(this.#timer)
    this.#state = EPouchSaveManagerStateWaiting
    this.#timer = startTimer(() => void this.#pass(), delay)
  }

  /** Sends the saves waiting for the current back end, in one request per record and carer: each reports their own times. */
  async #sendAll(): Promise<boolean> {
    const groups = new Map<string, StoredEntry[]>()
    for (const entry of await this.#entries()) {
      // A record that has got its id since its first save is still the same one.
      const nameOf = (record: string) => `${entry.userId} ${record}`
      const name = nameOf(entry.data.id && !groups.has(nameOf(entry.hash)) ? entry.url : entry.hash)
      groups.set(name, [...(groups.get(name) ?? []), entry])
    }
    const results = await Promise.all([...groups.values()].map((group) => this.#send(group)))
    return results.every(Boolean)
  }

  /** Sends the newest entry of a record, which includes the older ones. */
  async #send(group: StoredEntry[]): Promise<boolean> {
    const newest = group.at(-1)!
    const { method, url, root, data } = newest
    const notify = group.some((entry) => entry.data.notify === true)
    const changes = group.flatMap(({ change, createdAt }) => (change ? { ...change, at: createdAt } : []))
    const json = {
      ...data,
      before: undefined,
      ...(notify && { notify }),
      // Saves from an earlier version of the app lack them, and an organisation's own back end may refuse unknown fields.
      ...(changes.length === group.length && isPropertyEnabled(EPropertyKnowsContract) && { changes }),
    }
    try {
      // The full address, because the current back end may change during a pass.
      await request(`${root}/${url}`, { method, json })
    } catch (error) {
      tellNetwork(error)
      this.#reportRefusal(newest, error)
      return false
    }
    vent.fire('network:success')
    this.#taken.set(newest.hash, (this.#taken.get(newest.hash) ?? 0) + 1)
    let isDeleted = true
    try {
      // In one write, because an older entry left behind would later overwrite the newer state.
      await this.#store.delete(group)
    } catch (error) {
      isDeleted = false
      trackPouchError('Save queue remove saved error', error, url)
    }
    this.#reading = null
    vent.fire(`cache:save:stop:${url}`)
    return isDeleted
  }

  #reportRefusal({ _id, url }: StoredEntry, error: unknown) {
    if (!(error instanceof RequestError) || !error.status) return
    const refusal = `${_id} ${error.status}`
    if (this.#reported.has(refusal)) return
    this.#reported.add(refusal)
    trackErrorMsg('Save queue: refused save', {
      url,
      status: error.status,
      answer: error.responseText.slice(0, 200),
    })
  }
}

/** A refused save has reached the back end, so the phone is online. */
function tellNetwork(error: unknown) {
  const isOffline = error instanceof RequestError && !error.status && !isAbort(error)
  if (isOffline) vent.fire('network:offline', error)
}
