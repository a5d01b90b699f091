import PouchDB from 'pouchdb-core'
import memoryAdapter from 'pouchdb-adapter-memory'
import find from 'pouchdb-find'
import { setClock } from '../common/clock'
import { setDatabaseOpener, type Database } from '../platform/documentDatabase'

PouchDB.plugin(memoryAdapter).plugin(find)

let devices = 0

/** Documents kept in memory, as on a device of its own. */
export function useMemoryDevice() {
  const device = `device${++devices}-`
  setDatabaseOpener(
    (name) =>
      new PouchDB(device + name, { adapter: 'memory', auto_compaction: true }) as unknown as Database,
  )
}

/** A clock that stands still until it is told to go on. */
export class TestClock {
  /** The wall clock, which people and networks set; timers go on evenly. */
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

  /** Lets time pass; timers run in their order, and what they start gets the chance to go on. */
  async pass(ms: number) {
    const end = this.time + ms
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

/** Lets everything that is under way in the store and the network come to its end. */
export async function settle(ms = 15) {
  await new Promise((resolve) => setTimeout(resolve, ms))
}
