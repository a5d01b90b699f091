import { now } from '../src/common/clock'
import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../src/common/constants'
import { Refusal } from './refusal'

const most = 5

/** Twice as long after each further try: who tries one a minute for each of 300 carers is in within the hour. */
const pauseAfter = (count: number) => Math.min(TIME_MINUTE * 2 ** (count - most), TIME_HOUR)

/** An account, or one of its sign-ins. */
type Tried = number | string

/** Wrong passwords, PINs and last digits in a row. Not in the store: a refusal takes back what it has written there. */
export class WrongTries {
  readonly #wrong = new Map<Tried, { count: number; last: number }>()

  /** Refuses when there were too many just now. */
  check(tried: Tried | undefined) {
    const wrong = this.#wrong.get(tried!)
    if (wrong && wrong.count >= most && now() < wrong.last + pauseAfter(wrong.count))
      throw new Refusal(400, 2000, 'Too many attempts')
  }

  add(tried: Tried, tries = 1) {
    const before = this.#wrong.get(tried)
    // Who mistypes today doesn't pay for what somebody tried yesterday.
    const count = before && now() < before.last + TIME_DAY ? before.count : 0
    this.#wrong.set(tried, { count: count + tries, last: now() })
  }

  forget(tried: Tried) {
    this.#wrong.delete(tried)
  }
}
