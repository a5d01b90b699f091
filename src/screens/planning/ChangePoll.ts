import { delay, now, startTimer, stopTimer } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { trackFault } from '../../common/errorReports'
import { getPropertyAmount } from '../../common/properties'
import { EPropertyVisitPlanPollCycleSec } from '../../common/propertyNames'

/** The longest that a change waits for news of what others have done. The back end checks it too. */
const longestCatchUp = 3 * TIME_SECOND

/** Asks again and again what others have changed: one question at a time, each a while after the last answer. */
export class ChangePoll {
  /** While it is true, nothing is asked. */
  isPaused = false
  /** Aborts what `start` has begun. */
  #run: AbortController | null = null
  #timer: unknown = null
  #lastAnswer = 0
  /** The next question doesn't wait. */
  #isDue = false
  /** The answer to the last question that didn't wait. */
  #news = Promise.resolve()

  constructor(private readonly ask: (signal: AbortSignal) => Promise<void>) {}

  start({ atOnce = false } = {}) {
    this.stop()
    this.#run = new AbortController()
    this.#isDue = atOnce
    this.#lastAnswer = now()
    this.#goOn(this.#run.signal)
  }

  stop() {
    this.#run?.abort()
    stopTimer(this.#timer)
  }

  /** Waits for the answer to a question that was asked at once, but only for a short time. */
  async catchUp() {
    await Promise.race([this.#news, delay(longestCatchUp)])
  }

  #goOn(signal: AbortSignal) {
    const interval = getPropertyAmount(EPropertyVisitPlanPollCycleSec, 30) * TIME_SECOND
    const wait = this.#isDue ? 0 : this.#lastAnswer + interval - now()
    if (this.isPaused || wait > 0) {
      this.#timer = startTimer(() => this.#goOn(signal), this.isPaused ? interval : wait)
      return
    }
    const answer = this.#poll(signal)
    if (this.#isDue) this.#news = answer
    this.#isDue = false
  }

  async #poll(signal: AbortSignal) {
    try {
      await this.ask(signal)
    } catch (error) {
      // The next poll comes anyway.
      trackFault(error)
    }
    if (signal.aborted) return
    this.#lastAnswer = now()
    this.#goOn(signal)
  }
}
