import { now } from './clock'
import { ELanguageEN, ELanguageFI, TIME_DAY, TIME_HOUR, TIME_MINUTE, TIME_SECOND } from './constants'
import { inFinland, tenantSettings } from './properties'
import { t, tKey } from './texts'

/** A date, or milliseconds since the epoch. Days and times of day are in the device's own time zone. */
export type Instant = Date | number

export const getTwoDigitString = (value: number) => String(value).padStart(2, '0')

/** 00:00 of the day that is this many calendar days after d's day. */
export function getDayAfter(d: Instant, days: number) {
  const date = new Date(d)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)
}

/** The last millisecond before a date. */
const justBefore = (date: Date) => new Date(date.getTime() - 1)

export const getDateStart = (d: Instant) => getDayAfter(d, 0)
/** The moment when clocks show a time ("08:15") on a day, even if they change on that day. */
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
/** The last millisecond of the week's Sunday. */
export const getWeekEnd = (d: Instant) => justBefore(getDayAfter(getWeekStart(d), 7))

export function getMonthStart(d: Instant) {
  const date = new Date(d)
  return new Date(date.getFullYear(), date.getMonth(), 1)
}

/** 00:00 of the first day after the month, so it no longer belongs to the month. */
export function getMonthEnd(d: Instant) {
  const date = new Date(d)
  return new Date(date.getFullYear(), date.getMonth() + 1, 1)
}

export const compareDays = (d1: Instant, d2: Instant) =>
  getDateStart(d1).getTime() === getDateStart(d2).getTime()

/** The time of day in milliseconds since midnight as the clock shows it, even on a day when the clocks change. */
export function getCompensatedTimeFromDayStartMs(d: Instant) {
  return treatAsUTC(d).getTime() - treatAsUTC(getDateStart(d)).getTime()
}

/** The reverse: the moment when the clock shows a time of day, some days after d's day. */
export const getClockTimeOn = (d: Instant, time: number, days = 0) =>
  getDayAfter(d, days).setHours(0, Math.floor(time / TIME_MINUTE))

/** A copy whose UTC fields equal d's local ones. Between two such copies, changing clocks make no difference. */
export function treatAsUTC(d: Instant) {
  const date = new Date(d)
  return new Date(date.getTime() - date.getTimezoneOffset() * TIME_MINUTE)
}

/** Midnight UTC of d's day: the form in which a medicine's days are sent. */
export function getDayAsUTC(d: Instant) {
  const date = new Date(d)
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())
}

/** 00:00 local time of a day that is sent as midnight UTC. */
export function getDayFromUTC(midnight: Instant) {
  const date = new Date(midnight)
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate())
}

/** "2024-03-05", the form in which days are sent to the back end. */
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

/** The start of the day that a text from the back end names. It is the same day in every time zone. */
export function getDateFromModelDateString(s: string | null | undefined) {
  if (!s) return null
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)( |$)/.exec(s) ?? []
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : getDateStart(new Date(s))
}

/** The day given by three numbers; null if it doesn't exist (30 February). */
export function getRealDate(year: number, month: number, day: number) {
  const date = new Date(year, month - 1, day)
  const isSame = date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day
  return isSame ? date : null
}

/** Adds days to a day in the form "2024-03-05", and returns it in the same form. */
export const getModelDateAfter = (s: string, days: number) =>
  getModelDateString(getDayAfter(getDateFromModelDateString(s)!, days))

const englishMonths = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']

/** Reads a day typed in the format of the date fields: "5.3.2024" in Finland, "5 Mar 2024" elsewhere. */
export function parseUiDate(typed: string) {
  const form = inFinland() ? /^(\d\d?)\.(\d\d?)\.(\d{4})\s*$/ : /^(\d\d?) ([a-z]{3}) (\d{4})\s*$/i
  const [, day, month, year] = form.exec(typed) ?? []
  if (!day) return null
  const monthNumber = inFinland() ? Number(month) : englishMonths.indexOf(month!.toLowerCase()) + 1
  return getRealDate(Number(year), monthNumber, Number(day))
}

/** A day without its year in two parts, "5." and "3." or "5 " and "Mar": a narrow screen can leave out the month. */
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

/** The same for a day in the form "2024-03-05"; the fallback if there is none. */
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

/** The date library's patterns for `getDateString` and for times. @public */
export const getDateFormat = () => (inFinland() ? 'D.M.YYYY' : 'D MMM YYYY')
/** @public */
export const getTimeFormat = () => 'HH:mm'

/** "09:05", or the fallback if there is no time. */
export function getShortTimeString(d: Instant): string
export function getShortTimeString<F>(d: Instant | null | undefined, fallback: F): string | F
export function getShortTimeString(d: Instant | null | undefined, fallback?: unknown) {
  return d == null ? fallback : clock(new Date(d))
}

/** "5.3.2024 09:07" */
export const getDateShortTimeString = (d: Instant) => `${getDateString(d)} ${getShortTimeString(d)}`

/** "5.3. 09:07" or "5 Mar 09:07" */
export const getShortDateShortTimeString = (d: Instant) => `${getShortDateString(d)} ${getShortTimeString(d)}`

/** "07:40", with the day if it isn't today. */
export const getTimeStringDayIfNeeded = (d: Instant) =>
  compareDays(d, now()) ? getShortTimeString(d) : getShortDateShortTimeString(d)

/** "09:05 05.03", or the fallback if there is no time. */
export function getShortDateAndTimeAsString(d: Instant): string
export function getShortDateAndTimeAsString<F>(d: Instant | null | undefined, fallback: F): string | F
export function getShortDateAndTimeAsString(d: Instant | null | undefined, fallback?: unknown) {
  if (d == null) return fallback
  const date = new Date(d)
  return `${clock(date)} ${getTwoDigitString(date.getDate())}.${getTwoDigitString(date.getMonth() + 1)}`
}

/** "9am", "12:30pm", "0:30am": how the time list writes the limits of a blocked range. @public */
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

/** "1.50" for 90; the number 0 for 0 and less. @public */
export const getRoundedHoursFromMinutes = (min: number) => (min > 0 ? (min / 60).toFixed(2) : 0)

export function roundToNextFiveMinutes(d: Instant): Date
export function roundToNextFiveMinutes(d: Instant | null | undefined): Date | null
export function roundToNextFiveMinutes(d: Instant | null | undefined) {
  if (d == null) return null
  const date = new Date(d)
  // Add to the timestamp. Setting the minutes would turn the second run of the repeated hour in autumn into the first.
  const minutes = roundToNextFive(date.getMinutes()) - date.getMinutes()
  return new Date(Math.floor(date.getTime() / TIME_MINUTE + minutes) * TIME_MINUTE)
}

/** @public */
export const roundToNextFive = (v: number) => Math.ceil(v / 5) * 5
/** Rounds halves up. */
export const roundToNearest = (v: number, p: number) => Math.round(v / p) * p

/** "120 min", "3 hours". A time in the future, from a clock that is ahead, counts as now. */
export function getTimestampAge(ms: number) {
  const age = Math.max(0, now() - ms)
  return age > 2 * TIME_HOUR
    ? t('timeAge.hours ago', { count: Math.floor(age / TIME_HOUR) })
    : t('timeAge.minutes ago', { count: Math.floor(age / TIME_MINUTE) })
}

/** "just now", "5 minutes ago", "an hour ago". After two days it is the date and time. */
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

/** Whether the device is in the organisation's time zone. If that is unknown, the answer is yes. */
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

/** How many minutes the organisation's clocks are ahead of UTC; null if unknown. */
export function getCompanyTimeZoneOffset(time = now()) {
  const settings = tenantSettings()
  const timeZone = settings?.get('timezone') as string | undefined
  // Prefer the time zone: the stored offset is from the sign-in, and the clocks may have changed since.
  if (timeZone) {
    try {
      const local = readClockIn(timeZone, time)
      return Math.round((Date.parse(`${local.replace(' ', 'T')}Z`) - time) / TIME_MINUTE)
    } catch {
      // This device doesn't know the time zone.
    }
  }
  const offset = settings?.get('timeZoneOffset')
  if (offset == null || offset === '') return null
  // The offset is only valid for now. Assume that the organisation's clocks change when this device's do.
  return Number(offset) + new Date(now()).getTimezoneOffset() - new Date(time).getTimezoneOffset()
}

/** Shifts a time so that this device shows it as the organisation's clock does. */
export function onCompanyClock(time: number) {
  const offset = getCompanyTimeZoneOffset(time)
  if (offset === null) return time
  const move = (at: number) => time + (offset + new Date(at).getTimezoneOffset()) * TIME_MINUTE
  // Twice, because this device's clocks may change between the two times.
  return move(move(time))
}

/** The reverse: the moment when the organisation's clock shows what this device shows for the given time. */
export function fromCompanyClock(time: Instant) {
  const shown = Number(time)
  const move = (at: number) => shown + at - onCompanyClock(at)
  // Twice, because the organisation's clocks may change between the two times.
  return move(move(shown))
}

/** 00:00 on the organisation's clock, this many days after the day of a moment. */
export const getCompanyDayAfter = (time: number, days: number) =>
  fromCompanyClock(getDayAfter(onCompanyClock(time), days))

/** "GMT+02:00" for 120, "GMT-03:30" for -210. */
export function getTimeZoneStringFromOffset(min: number) {
  const size = Math.abs(min)
  return `GMT${min < 0 ? '-' : '+'}${getTwoDigitString(Math.floor(size / 60))}:${getTwoDigitString(size % 60)}`
}
