import { now } from './clock'
import { ELanguageEN, ELanguageFI, TIME_DAY, TIME_HOUR, TIME_MINUTE, TIME_SECOND } from './constants'
import { inFinland, tenantSettings } from './properties'
import { t, tKey } from './texts'

/** A date, or milliseconds since the epoch. All days and clock times are those of the device's own zone. */
export type Instant = Date | number

export const getTwoDigitString = (value: number) => String(value).padStart(2, '0')

/** 00:00 of the day that lies so many calendar days after d's. */
export function getDayAfter(d: Instant, days: number) {
  const date = new Date(d)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)
}

/** The last millisecond before a moment. */
const justBefore = (date: Date) => new Date(date.getTime() - 1)

export const getDateStart = (d: Instant) => getDayAfter(d, 0)
/** The moment at which the clocks of a day show a time ("08:15"), also on the day on which they change. */
export function atClock(day: Instant, time: string) {
  const [hours, minutes] = time.split(':').map(Number)
  return getDateStart(day).setHours(hours!, minutes)
}
/** The last millisecond of the day. */
export const getDateEnd = (d: Instant) => justBefore(getDayAfter(d, 1))

/** 23:59:59 of the day. @public */
export function getDatetimeEnd(d: Instant) {
  const date = new Date(d)
  date.setHours(23, 59, 59, 0)
  return date
}

/** 00:00 of the Monday of the week. */
export const getWeekStart = (d: Instant) => getDayAfter(d, -((new Date(d).getDay() + 6) % 7))
/** The last millisecond of the Sunday of the week. */
export const getWeekEnd = (d: Instant) => justBefore(getDayAfter(getWeekStart(d), 7))

export function getMonthStart(d: Instant) {
  const date = new Date(d)
  return new Date(date.getFullYear(), date.getMonth(), 1)
}

/** 00:00 of the first day after the month: an end that no longer belongs to it. */
export function getMonthEnd(d: Instant) {
  const date = new Date(d)
  return new Date(date.getFullYear(), date.getMonth() + 1, 1)
}

export const compareDays = (d1: Instant, d2: Instant) =>
  getDateStart(d1).getTime() === getDateStart(d2).getTime()

/** The time on the wall clock in milliseconds since midnight, also on a day on which the clocks change. */
export function getCompensatedTimeFromDayStartMs(d: Instant) {
  return treatAsUTC(d).getTime() - treatAsUTC(getDateStart(d)).getTime()
}

/** The other way round: the moment at which the wall clock shows a time, some days after d's. */
export const getClockTimeOn = (d: Instant, time: number, days = 0) =>
  getDayAfter(d, days).setHours(0, Math.floor(time / TIME_MINUTE))

/** A copy whose UTC fields read as d's local ones: between two such copies no hour is lost or won. */
export function treatAsUTC(d: Instant) {
  const date = new Date(d)
  return new Date(date.getTime() - date.getTimezoneOffset() * TIME_MINUTE)
}

/** The midnight in UTC of d's day: so travel the days of a medicine. */
export function getDayAsUTC(d: Instant) {
  const date = new Date(d)
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())
}

/** 00:00 here of a day that travels as its midnight in UTC. */
export function getDayFromUTC(midnight: Instant) {
  const date = new Date(midnight)
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate())
}

/** "2024-03-05", the form in which days travel to the back end. */
export function getModelDateString(d: Instant): string
export function getModelDateString(d: Instant | null | undefined): string | null
export function getModelDateString(d: Instant | null | undefined) {
  if (d == null) return null
  const date = new Date(d)
  const year = String(date.getFullYear()).padStart(4, '0')
  return `${year}-${getTwoDigitString(date.getMonth() + 1)}-${getTwoDigitString(date.getDate())}`
}

/** "2024-03-05 09:07:00" */
export function getModelDatetimeString(d: Instant): string
export function getModelDatetimeString(d: Instant | null | undefined): string | null
export function getModelDatetimeString(d: Instant | null | undefined) {
  return d == null ? null : `${getModelDateString(d)} ${getTimeString(d)}`
}

/** The start of the day that a text of the back end names, the same day in every zone. */
export function getDateFromModelDateString(s: string | null | undefined) {
  if (!s) return null
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)( |$)/.exec(s) ?? []
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : getDateStart(new Date(s))
}

/** The day that three numbers name, null when there is none such (30 February). */
export function getRealDate(year: number, month: number, day: number) {
  const date = new Date(year, month - 1, day)
  const isSame = date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day
  return isSame ? date : null
}

/** The day so many days after one that travels as a text, as such a text. */
export const getModelDateAfter = (s: string, days: number) =>
  getModelDateString(getDayAfter(getDateFromModelDateString(s)!, days))

const englishMonths = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']

/** Reads a day typed as the date fields show it: "5.3.2024" in Finland, "5 Mar 2024" elsewhere. */
export function parseUiDate(typed: string) {
  const form = inFinland() ? /^(\d\d?)\.(\d\d?)\.(\d{4})\s*$/ : /^(\d\d?) ([a-z]{3}) (\d{4})\s*$/i
  const [, day, month, year] = form.exec(typed) ?? []
  if (!day) return null
  const monthNumber = inFinland() ? Number(month) : englishMonths.indexOf(month!.toLowerCase()) + 1
  return getRealDate(Number(year), monthNumber, Number(day))
}

/**
 * A day without its year in two pieces, "5." and "3." or "5 " and "Mar": where there is little room, a screen can
 * leave the month out.
 */
function getShortDateParts(d: Instant): [day: string, month: string] {
  const date = new Date(d)
  return inFinland()
    ? [`${date.getDate()}.`, `${date.getMonth() + 1}.`]
    : [`${date.getDate()} `, tKey(`calendar.month_names_short_${date.getMonth()}`)]
}

/** "5.3." or "5 Mar" */
export const getShortDateString = (d: Instant) => getShortDateParts(d).join('')

/** "5.3.2024" or "5 Mar 2024" */
export const getDateString = (d: Instant) =>
  `${getShortDateString(d)}${inFinland() ? '' : ' '}${new Date(d).getFullYear()}`

/** The same of a day that travels as a text; without one the fallback. */
export const getDateStringFromModel = (s: string | null, fallback = '') =>
  s ? getDateString(getDateFromModelDateString(s)!) : fallback

export const getDateStringYearIfNeeded = (d: Instant) =>
  new Date(d).getFullYear() === new Date(now()).getFullYear() ? getShortDateString(d) : getDateString(d)

const clock = (date: Date) => `${getTwoDigitString(date.getHours())}:${getTwoDigitString(date.getMinutes())}`
/** "09:07:00" */
export const getTimeString = (d: Instant) =>
  `${clock(new Date(d))}:${getTwoDigitString(new Date(d).getSeconds())}`

/** "5.3.2024 09:07:00" */
export const getDateTimeString = (d: Instant) => `${getDateString(d)} ${getTimeString(d)}`

/** "maaliskuu 2024" or "March 2024" */
export function getMonthAndYearFromDate(d: Instant) {
  const date = new Date(d)
  const month = date.toLocaleDateString(inFinland() ? ELanguageFI : ELanguageEN, { month: 'long' })
  return `${month} ${date.getFullYear()}`
}

/** The patterns of the date library for `getDateString` and for times. @public */
export const getDateFormat = () => (inFinland() ? 'D.M.YYYY' : 'D MMM YYYY')
/** @public */
export const getTimeFormat = () => 'HH:mm'

/** "09:05"; without a time the fallback. */
export function getShortTimeString(d: Instant): string
export function getShortTimeString<F>(d: Instant | null | undefined, fallback: F): string | F
export function getShortTimeString(d: Instant | null | undefined, fallback?: unknown) {
  return d == null ? fallback : clock(new Date(d))
}

/** "5.3.2024 09:07" */
export const getDateShortTimeString = (d: Instant) => `${getDateString(d)} ${getShortTimeString(d)}`

/** "5.3. 09:07" or "5 Mar 09:07" */
export const getShortDateShortTimeString = (d: Instant) => `${getShortDateString(d)} ${getShortTimeString(d)}`

/** "07:40", with the day when that isn't today. */
export const getTimeStringDayIfNeeded = (d: Instant) =>
  compareDays(d, now()) ? getShortTimeString(d) : getShortDateShortTimeString(d)

/** "09:05 05.03"; without a time the fallback. */
export function getShortDateAndTimeAsString(d: Instant): string
export function getShortDateAndTimeAsString<F>(d: Instant | null | undefined, fallback: F): string | F
export function getShortDateAndTimeAsString(d: Instant | null | undefined, fallback?: unknown) {
  if (d == null) return fallback
  const date = new Date(d)
  return `${clock(date)} ${getTwoDigitString(date.getDate())}.${getTwoDigitString(date.getMonth() + 1)}`
}

/** "9am", "12:30pm", "0:30am": the way in which the time list names the bounds of a blocked range. @public */
export function getAmPmTimeString(d: Instant) {
  const date = new Date(d)
  const hours = date.getHours()
  const minutes = date.getMinutes()
  return `${hours > 12 ? hours - 12 : hours}${minutes ? `:${getTwoDigitString(minutes)}` : ''}${hours < 12 ? 'am' : 'pm'}`
}

/** "1 h 30 min", "2 h" */
export function getShortTimeStringFromTimestamp(ms: number, hideZeroHour = false) {
  const allMinutes = Math.round(ms / TIME_MINUTE)
  const hours = Math.floor(allMinutes / 60)
  const minutes = allMinutes - hours * 60
  const minutePart = `${minutes} ${t('units.minutes short')}`
  if (hideZeroHour && hours === 0) return minutePart
  return `${hours} ${t('units.hours short')}${minutes > 0 ? ` ${minutePart}` : ''}`
}

/** "1h 5min" */
export function millisecondsToShortTimeString(ms: number) {
  const hours = Math.floor(ms / TIME_HOUR)
  return `${hours}h ${Math.floor((ms - hours * TIME_HOUR) / TIME_MINUTE)}min`
}

/** 90 gives "1.50"; what is not above 0 gives the number 0. @public */
export const getRoundedHoursFromMinutes = (min: number) => (min > 0 ? (min / 60).toFixed(2) : 0)

export function roundToNextFiveMinutes(d: Instant): Date
export function roundToNextFiveMinutes(d: Instant | null | undefined): Date | null
export function roundToNextFiveMinutes(d: Instant | null | undefined) {
  if (d == null) return null
  const date = new Date(d)
  // Steps on from the instant itself: set anew, the repeated hour of the autumn night would fall back to its first run.
  const minutes = roundToNextFive(date.getMinutes()) - date.getMinutes()
  return new Date(Math.floor(date.getTime() / TIME_MINUTE + minutes) * TIME_MINUTE)
}

/** @public */
export const roundToNextFive = (v: number) => Math.ceil(v / 5) * 5
/** Halves go up. */
export const roundToNearest = (v: number, p: number) => Math.round(v / p) * p

/** "120 min", "3 hours"; what a clock that is ahead has stamped is new. */
export function getTimestampAge(ms: number) {
  const age = Math.max(0, now() - ms)
  return age > 2 * TIME_HOUR
    ? t('timeAge.hours ago', { count: Math.floor(age / TIME_HOUR) })
    : t('timeAge.minutes ago', { count: Math.floor(age / TIME_MINUTE) })
}

/** "just now", "5 minutes ago", "an hour ago"; from two days on the date and time. */
export function getTimestampAgeSmart(d: Instant) {
  const age = now() - new Date(d).getTime()
  if (age >= 2 * TIME_DAY) return getDateShortTimeString(d)
  if (age >= TIME_HOUR) {
    const count = Math.floor(age / TIME_HOUR)
    return count === 1 ? t('timeAge.hour ago full') : t('timeAge.hours ago full', { count })
  }
  if (age >= TIME_MINUTE) {
    const count = Math.floor(age / TIME_MINUTE)
    return count === 1 ? t('timeAge.minute ago full') : t('timeAge.minutes ago full', { count })
  }
  const count = Math.floor(age / TIME_SECOND)
  return count <= 10 ? t('timeAge.just now') : t('timeAge.seconds ago full', { count })
}

/** "in 10 days", "in 2 weeks", "in 1.5 months" */
export function translateInTime(days: number) {
  if (days === 30) return t('notifications.in time.month')
  if (days >= 30 && days % 15 === 0) return t('notifications.in time.months', { t: days / 30 })
  if (days >= 7 && days % 7 === 0) return t('notifications.in time.weeks', { count: days / 7 })
  return t('notifications.in time.days', { count: days })
}

/** Whether the device's clock runs in the company's zone; unknown counts as yes. */
export function isOnCompanyTimeZone() {
  const offset = getCompanyTimeZoneOffset()
  return offset === null || offset === -new Date(now()).getTimezoneOffset()
}

const clocks = new Map<string, Intl.DateTimeFormat>()

/** "2026-06-17 14:05:00" */
function readClockIn(timeZone: string, time: number) {
  const clock =
    clocks.get(timeZone) ??
    new Intl.DateTimeFormat('sv', { dateStyle: 'short', timeStyle: 'medium', timeZone })
  clocks.set(timeZone, clock)
  return clock.format(time)
}

/** The minutes by which the company's clocks are ahead of UTC; null when unknown. */
export function getCompanyTimeZoneOffset(time = now()) {
  const settings = tenantSettings()
  const timeZone = settings?.get('timezone') as string | undefined
  // The stored number is that of the sign-in: the clocks may have changed since.
  if (timeZone) {
    try {
      const local = readClockIn(timeZone, time)
      return Math.round((Date.parse(`${local.replace(' ', 'T')}Z`) - time) / TIME_MINUTE)
    } catch {
      // A zone that this device doesn't know.
    }
  }
  const offset = settings?.get('timeZoneOffset')
  if (offset == null || offset === '') return null
  // It says nothing of other times of the year: then the company's clocks have changed as this device's have.
  return Number(offset) + new Date(now()).getTimezoneOffset() - new Date(time).getTimezoneOffset()
}

/** The moment that, written out on this device, reads as a time does on the company's clock. */
export function onCompanyClock(time: number) {
  const offset = getCompanyTimeZoneOffset(time)
  if (offset === null) return time
  const move = (at: number) => time + (offset + new Date(at).getTimezoneOffset()) * TIME_MINUTE
  // Between the two this device's clocks may change.
  return move(move(time))
}

/** The other way round: the moment at which the company's clock reads as a time does on this device. */
export function fromCompanyClock(time: Instant) {
  const shown = Number(time)
  const move = (at: number) => shown + at - onCompanyClock(at)
  // Between the two the company's clocks may change.
  return move(move(shown))
}

/** 00:00 at the company of the day that lies so many days after a moment's. */
export const getCompanyDayAfter = (time: number, days: number) =>
  fromCompanyClock(getDayAfter(onCompanyClock(time), days))

/** 120 gives "GMT+02:00", -210 "GMT-03:30". */
export function getTimeZoneStringFromOffset(min: number) {
  const size = Math.abs(min)
  return `GMT${min < 0 ? '-' : '+'}${getTwoDigitString(Math.floor(size / 60))}:${getTwoDigitString(size % 60)}`
}
