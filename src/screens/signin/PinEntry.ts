import { makeAutoObservable } from 'mobx'
import { startTimer, stopTimer } from '../../common/clock'

/** How long the last digit shows before it becomes a star. */
const maskingDelay = 700

/** What is typed on the PIN keypad. A new PIN is typed twice. */
export class PinEntry {
  pin = ''
  /** The new PIN, typed once and waiting for its confirmation. */
  newPin = ''
  /** The digit that still shows. */
  lastDigit = ''
  #timer: unknown = null

  constructor() {
    makeAutoObservable(this)
  }

  get shown() {
    return '*'.repeat(this.pin.length - this.lastDigit.length) + this.lastDigit
  }

  type(digit: string) {
    this.mask()
    this.pin += digit
    this.lastDigit = digit
    this.#timer = startTimer(() => this.mask(), maskingDelay)
  }

  mask() {
    stopTimer(this.#timer)
    this.lastDigit = ''
  }

  clear() {
    this.mask()
    this.pin = ''
  }

  startOver() {
    this.clear()
    this.newPin = ''
  }

  /** Takes one of the two entries of a new PIN. Once they are "equal", `pin` holds it for sending. */
  takeNewPin(): 'first' | 'different' | 'equal' {
    if (!this.newPin) {
      this.newPin = this.pin
      this.clear()
      return 'first'
    }
    if (this.pin === this.newPin) return 'equal'
    this.startOver()
    return 'different'
  }
}
