import { startTimer, stopTimer } from '../common/clock'

/** Writes wait until the user pauses this long ... @public */
export const EPouchManagerWaitDelay = 1500
/** ... but never longer than this after the first change. */
const longestWait = 5000
/** A device that takes no writes is asked again after this. */
const retryDelay = 30_000

/** When the cache writes what waits, and that it does one thing at a time. */
export class WriteSchedule {
  readonly #write: () => unknown
  readonly #isNeeded: () => boolean
  #timer: unknown = null
  #burstTimer: unknown = null
  #running: Promise<unknown> | null = null

  constructor(write: () => unknown, isNeeded: () => boolean) {
    this.#write = write
    this.#isNeeded = isNeeded
  }

  get isRunning() {
    return this.#running !== null
  }

  /** Resolves when what runs now has come to its end, well or badly. */
  async settled() {
    await this.#running?.catch(() => undefined)
  }

  /** Something waits. What runs now looks after it at its end. */
  writeSoon() {
    if (this.#running) return
    this.#startTimer(EPouchManagerWaitDelay)
    this.#burstTimer ??= startTimer(this.#write, longestWait)
  }

  /** Runs a batch or a wipe; those who ask meanwhile wait for it. */
  async run<T>(work: () => Promise<T>): Promise<T> {
    stopTimer(this.#timer)
    stopTimer(this.#burstTimer)
    this.#burstTimer = null
    const run = this.settled().then(work)
    this.#running = run
    let delay = retryDelay
    try {
      const result = await run
      delay = EPouchManagerWaitDelay
      return result
    } finally {
      if (this.#running === run) {
        this.#running = null
        if (this.#isNeeded()) this.#startTimer(delay)
      }
    }
  }

  #startTimer(delay: number) {
    stopTimer(this.#timer)
    this.#timer = startTimer(this.#write, delay)
  }
}
