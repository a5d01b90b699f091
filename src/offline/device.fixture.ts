import PouchDB from 'pouchdb-core'
import memoryAdapter from 'pouchdb-adapter-memory'
import { setClock } from '../common/clock'
import { setDatabaseOpener } from '../platform/documentDatabase'

PouchDB.plugin(memoryAdapter)

/** Shared by all starts of the app in a test, because each start has its own modules. */
const work = ((globalThis as { testWork?: { running: number; full: Set<string> } }).testWork ??= {
  running: 0,
  full: new Set(),
})

/** Makes `settle` wait for this. */
export async function underWay<T>(doing: Promise<T>): Promise<T> {
  work.running++
  try {
    return await doing
  } finally {
    work.running--
  }
}

/** Keeps documents in memory, as on a new device or on one that has been used before. */
export function openMemoryDevice(device: string = crypto.randomUUID()) {
  let isAlive = true
  let openings = 0
  let broken = { before: 0, isSilent: false }
  setDatabaseOpener((name) => {
    const database = new PouchDB(`${device}-${name}`, { adapter: 'memory', auto_compaction: true })
    const opening = ++openings
    // Like a browser: on a full device, a failed write closes the database, and it can't be reopened.
    let isOpen = true
    const hasRoom = () => !work.full.has(device)
    const isOpened = hasRoom()
    // PouchDB hides the browser's error in `reason`.
    const noRoom = (reason = 'QuotaExceededError') =>
      Object.assign(new Error('No room'), { name: 'indexed_db_went_bad', reason })
    const operate = (operation: keyof typeof database) => {
      const run = database[operation] as (...values: unknown[]) => Promise<unknown>
      return async (...values: unknown[]) => {
        // Other tabs have the same store open.
        if (operation === 'close') return void (isOpen = false)
        if (opening <= broken.before && broken.isSilent) return new Promise(() => undefined)
        if (!isOpen || opening <= broken.before) throw new Error('The database is closed')
        if (!isOpened) throw noRoom('Encountered full disk while opening backing store for indexedDB.open.')
        if (!hasRoom() && (operation === 'put' || operation === 'bulkDocs')) {
          isOpen = false
          throw noRoom()
        }
        const result = isAlive && (await underWay(run.apply(database, values)))
        return isAlive ? result : new Promise(() => undefined)
      }
    }
    return new Proxy(database, {
      get: (_, name: keyof typeof database) => operate(name),
    })
  })
  return {
    device,
    /** Kills the app: whatever it was doing in the store never finishes. */
    kill: () => (isAlive = false),
    /** As after hours in the background: until it is reopened, the store fails or never answers. */
    breakStore: (isSilent: boolean, before = openings) => (broken = { before, isSilent }),
    setFull: (isFull: boolean) => (isFull ? work.full.add(device) : work.full.delete(device)),
  }
}

/** A clock that only moves when it is told to. */
export class TestClock {
  /** The offset of the wall clock, which people and networks change. Timers aren't affected. */
  offset = 0
  time: number
  #timers = new Map<number, { at: number; run: () => void }>()
  #last = 0

  constructor(time = Date.UTC(2027, 0, 4, 8)) {
    this.time = time
    setClock({
      now: () => this.time + this.offset,
      setTimeout: (run, ms) => {
        this.#timers.set(++this.#last, { at: this.time + ms, run })
        return this.#last
      },
      clearTimeout: (timer) => void this.#timers.delete(timer as number),
    })
  }

  /** Lets time pass. Timers run in order, and the work that they start can continue. */
  async pass(ms: number) {
    const end = this.time + ms
    await settle()
    for (;;) {
      const next = [...this.#timers].filter(([, { at }]) => at <= end).sort(([, a], [, b]) => a.at - b.at)[0]
      if (!next) break
      this.#timers.delete(next[0])
      this.time = Math.max(this.time, next[1].at)
      next[1].run()
      await settle()
    }
    this.time = end
    await settle()
  }
}

/** Waits until everything in progress in the store and the network has finished. */
export async function settle() {
  for (let quiet = 0; quiet < 20; quiet++) {
    await new Promise((resolve) => globalThis.setImmediate(resolve))
    if (work.running) quiet = 0
  }
}
