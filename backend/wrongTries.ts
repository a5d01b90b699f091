import { now } from '../src/common/clock'
import { TIME_MINUTE } from '../src/common/constants'
import { Refusal } from './refusal'

const most = 5
const pause = TIME_MINUTE

/**
 * Wrong passwords, PINs and last digits in a row, by account. Not in the store: a refusal takes back what it has written
 * there.
 */
export class WrongTries {
  readonly #wrong = new Map<number, { count: number; last: number }>()

  /** Refuses when there were too many just now. */
  check(account: number | undefined) {
    const wrong = this.#wrong.get(account!)
    if (wrong && wrong.count >= most && now() < wrong.last + pause)
      throw new Refusal(400, 2000, 'Too many attempts')
  }

  add(account: number, tries = 1) {
    this.#wrong.set(account, { count: (this.#wrong.get(account)?.count ?? 0) + tries, last: now() })
  }

  forget(account: number) {
    this.#wrong.delete(account)
  }
}
