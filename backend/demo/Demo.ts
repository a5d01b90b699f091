import { TIME_MINUTE } from '../../src/common/constants'
import type { Backend } from '../backend'
import { dayOf, instantOf, localTime, weekdayOf } from '../zone'

/** What every part of the demo organisation needs: its calendar, and the moment around which today is built. */
export class Demo {
  readonly zone: string
  /** In steps of five minutes, and never so early or late that today's visits would be outside the working day. */
  readonly moment: number
  readonly today: number

  constructor(readonly backend: Backend) {
    this.zone = backend.organisation.zone
    const { day, time } = localTime(backend.now(), this.zone)
    const clamped = Math.min(Math.max(time, 9.5 * 60 * TIME_MINUTE), 19 * 60 * TIME_MINUTE)
    this.today = day
    this.moment = instantOf(
      { day, time: Math.floor(clamped / (5 * TIME_MINUTE)) * 5 * TIME_MINUTE },
      this.zone,
    )
  }

  get isFinnish() {
    return this.backend.settings.demoOrg === 'fi'
  }

  /** A text in the organisation's language. */
  say = (english: string, finnish: string) => (this.isFinnish ? finnish : english)

  /** Numbers as they are written in that country. */
  written = (numbers: number | string) => String(numbers).replaceAll('.', this.isFinnish ? ',' : '.')

  /** A clock time of a day, "07:30". */
  at(day: number, clock: string) {
    const [hours, minutes] = clock.split(':').map(Number)
    return instantOf({ day, time: (hours! * 60 + minutes!) * TIME_MINUTE }, this.zone)
  }

  /** Minutes before or after the moment. */
  around = (minutes: number) => this.moment + minutes * TIME_MINUTE

  /** Minutes before the moment, or before the current time if that is earlier. */
  ago = (minutes: number) => Math.min(this.moment, this.backend.now()) - minutes * TIME_MINUTE

  dayOf = (instant: number) => dayOf(instant, this.zone)

  /** The next day with that weekday (1 = Monday), never today. */
  next(weekday: number) {
    return this.today + ((weekday - weekdayOf(this.today) + 6) % 7) + 1
  }

  account(username: string) {
    const account = this.backend.people.find(username)
    if (!account) throw new Error(`The demo organisation has no ${username}`)
    return account
  }
}

/** A number from 0 to 1, always the same for the same numbers, so that the demo is the same each time. */
export function chance(...numbers: number[]) {
  let hash = 2_166_136_261
  for (const number of numbers) {
    for (let part = Math.trunc(number); ; part = Math.trunc(part / 65_536)) {
      hash = Math.imul(hash ^ (part & 0xffff), 16_777_619)
      if (Math.abs(part) < 65_536) break
    }
    hash ^= hash >>> 15
  }
  hash = Math.imul(hash ^ (hash >>> 16), 2_246_822_507)
  return ((hash ^ (hash >>> 13)) >>> 0) / 4_294_967_296
}

export const pick = <T>(list: readonly T[], ...numbers: number[]) =>
  list[Math.floor(chance(...numbers) * list.length)]!
