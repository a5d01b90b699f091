import { now } from '../src/common/clock'
import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../src/common/constants'
import { Refusal } from './refusal'

const most = 5

/** Doubles with each further try: at one try a minute for each of 300 carers, a guesser would be in within the hour. */
const pauseAfter = (count: number) => Math.min(TIME_MINUTE * 2 ** (count - most), TIME_HOUR)

/** An account, or one of its sign-ins. */
type Tried = number | string

/** Counts wrong passwords, PINs and last digits in a row. Not in the store, where a refusal would undo the count. */
export class WrongTries {
  readonly #wrong = new Map<Tried, { count: number; last: number }>()

  /** Refuses if there have just been too many. */
  check(tried: Tried | undefined) {
    const wrong = this.#wrong.get(tried!)
    if (wrong && wrong.count >= most && now() < wrong.last + pauseAfter(wrong.count))
      throw new Refusal(400, 2000, 'Too many attempts')
  }

  add(tried: Tried, tries = 1) {
    const before = this.#wrong.get(tried)
    // A user who mistypes today isn't held up by yesterday's tries.
    const count = before && now() < before.last + TIME_DAY ? before.count : 0
    this.#wrong.set(tried, { count: count + tries, last: now() })
  }

  forget(tried: Tried) {
    this.#wrong.delete(tried)
  }
}
