import { makeAutoObservable } from 'mobx'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getShortTimeString, getTwoDigitString } from '../../common/dates'
import { t } from '../../common/texts'

export const EModeTime = 'time'
export const EModeDuration = 'duration'

/** What an empty keypad shows and answers: a text that reads as no number. */
export const EMPTYSTRING = () => t('placeholders.enter value')

export interface NumpadOptions {
  /** The first value: a number, with "time" an instant, with "duration" milliseconds. */
  value?: number | string | null
  /** Without it numbers are typed. */
  mode?: typeof EModeTime | typeof EModeDuration
  /** A number may be left out. */
  allowEmpty?: boolean
  /** Numbers may have decimals. */
  showComma?: boolean
  /** The most characters of a number, the decimal point included. */
  maxValueLength?: number
}

/** "", "2", "23", "235", "2359", but not "24" or "236" */
const beginsTime = /^([0-2]?|([01]\d|2[0-3])([0-5]\d?)?)$/
const isTime = /^([01]\d|2[0-3])[0-5]\d$/

/** What is typed on the numeric keypad: a number, a time of day or a duration. */
export class Numpad {
  /** The number as typed, or the digits typed so far of a time. */
  typed = ''
  /** The hours and minutes that show until others are typed; empty for what a day doesn't hold. */
  shown = ''
  /** Whether `shown` is a value, and not just the zeros of an empty field. */
  private isFilled = false
  readonly options: NumpadOptions

  constructor(options: NumpadOptions = {}) {
    this.options = options
    const { value, mode } = options
    const isNumber = value != null && value !== '' && Number.isFinite(Number(value))
    if (!mode) {
      if (isNumber) this.typed = String(value)
    } else if (isNumber && Number(value) >= 0) {
      const digits = mode === EModeTime ? clockDigits(Number(value)) : durationDigits(Number(value))
      this.shown = isTime.test(digits) ? digits : ''
      this.isFilled = this.shown !== ''
    } else {
      this.shown = '0000'
    }
    makeAutoObservable(this, { options: false })
  }

  /** Takes a digit that can go on from what is typed; any other does nothing. */
  type(digit: string) {
    if (this.options.mode) {
      if (beginsTime.test(this.typed + digit)) this.typed += digit
    } else if (this.typed === '0') {
      this.typed = digit
    } else if (this.#hasRoom) {
      this.typed += digit
    }
  }

  typeComma() {
    const { mode, showComma = true, allowEmpty } = this.options
    if (mode || !showComma || this.typed.includes('.') || !this.#hasRoom) return
    if (this.typed || !allowEmpty) this.typed += '.'
  }

  clear() {
    const { mode, allowEmpty } = this.options
    this.typed = mode || allowEmpty ? '' : '0'
    this.shown = mode ? '0000' : ''
    this.isFilled = false
  }

  /** Whether "Done" can take it. Where no time shows, all of it must be typed or nothing. */
  get isComplete() {
    const { mode } = this.options
    if (!mode) return true
    // The zeros after "C" are not midnight yet: a digit must follow.
    if (mode === EModeTime && !this.typed && !this.isFilled) return false
    return this.getValue() === '' || isTime.test(this.getValue())
  }

  /** The number's text, or four digits: hours, then minutes. */
  getValue() {
    const { mode, allowEmpty } = this.options
    if (mode) return this.typed + this.shown.slice(this.typed.length)
    return this.typed || (allowEmpty ? EMPTYSTRING() : '')
  }

  /** Milliseconds since midnight or of the duration. */
  getTimeValue() {
    const time = Number(this.getValue())
    return (Math.floor(time / 100) * 60 + (time % 100)) * TIME_MINUTE
  }

  get #hasRoom() {
    return this.typed.length < (this.options.maxValueLength ?? 8)
  }
}

const clockDigits = (instant: number) => getShortTimeString(instant).replace(':', '')

const durationDigits = (ms: number) =>
  getTwoDigitString(Math.floor(ms / TIME_HOUR)) +
  getTwoDigitString(Math.floor((ms % TIME_HOUR) / TIME_MINUTE))
