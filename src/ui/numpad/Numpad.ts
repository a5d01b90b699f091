import { makeAutoObservable } from 'mobx'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getShortTimeString, getTwoDigitString } from '../../common/dates'
import { t } from '../../common/texts'

export const EModeTime = 'time'
export const EModeDuration = 'duration'

/** What an empty keypad shows and returns: a text that isn't a number. */
export const EMPTYSTRING = () => t('placeholders.enter value')

export interface NumpadOptions {
  /** The initial value: a number, a timestamp for "time", or milliseconds for "duration". */
  value?: number | string | null
  /** Without it, the user types a number. */
  mode?: typeof EModeTime | typeof EModeDuration
  /** A number may be left empty. */
  allowEmpty?: boolean
  /** Numbers may have decimals. */
  showComma?: boolean
  /** The maximum length of a number, including the decimal point. */
  maxValueLength?: number
}

/** "", "2", "23", "235", "2359", but not "24" or "236" */
const beginsTime = /^([0-2]?|([01]\d|2[0-3])([0-5]\d?)?)$/
const isTime = /^([01]\d|2[0-3])[0-5]\d$/

/** The value that the user types on the numeric keypad: a number, a time of day or a duration. */
export class Numpad {
  /** The number as typed, or the digits of a time typed so far. */
  typed = ''
  /** The hours and minutes that show until the user types over them. Empty for a duration of a day or more. */
  shown = ''
  /** Whether `shown` is a real value, not just the zeros of an empty field. */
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

  /** Adds a digit if it fits what has been typed so far, and ignores it otherwise. */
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

  /** Whether "Done" can accept the value. If no time shows, the user has to type all four digits or none. */
  get isComplete() {
    const { mode } = this.options
    if (!mode) return true
    // After "C", the zeros don't mean midnight until the user types a digit.
    if (mode === EModeTime && !this.typed && !this.isFilled) return false
    return this.getValue() === '' || isTime.test(this.getValue())
  }

  /** The number as text, or four digits: hours, then minutes. */
  getValue() {
    const { mode, allowEmpty } = this.options
    if (mode) return this.typed + this.shown.slice(this.typed.length)
    return this.typed || (allowEmpty ? EMPTYSTRING() : '')
  }

  /** The time since midnight or the duration, in milliseconds. */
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
