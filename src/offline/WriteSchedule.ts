import { startTimer, stopTimer } from '../common/clock'

/** How long the user must pause before changes are written. @public */
export const EPouchManagerWaitDelay = 1500
/** The longest time that a change waits if the user doesn't pause. */
const longestWait = 5000
/** How long to wait before writing again after a failure. */
const retryDelay = 30_000

/** Decides when the cache writes waiting changes, and makes it do one thing at a time. */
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

  /** Resolves when the current work has finished or failed. */
  async settled() {
    await this.#running?.catch(() => undefined)
  }

  /** Schedules a write. Work that is running now takes care of it when it ends. */
  writeSoon() {
    if (this.#running) return
    this.#startTimer(EPouchManagerWaitDelay)
    this.#burstTimer ??= startTimer(this.#write, longestWait)
  }

  /** Runs a batch of writes or a wipe. Other work waits until it is done. */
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
