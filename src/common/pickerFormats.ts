import dayjs from 'dayjs'
import 'dayjs/locale/en-gb'
import finnish from 'dayjs/locale/fi'
import { now } from './clock'
import { ELanguageFI } from './constants'
import {
  getDateEnd,
  getDateFromModelDateString,
  getDayAfter,
  getMonthEnd,
  getMonthStart,
  getRealDate,
  getWeekEnd,
  getWeekStart,
  type Instant,
} from './dates'
import { inFinland } from './properties'
import { language, t } from './texts'

const monthsShort = ['tam', 'hel', 'maa', 'huh', 'tou', 'kes', 'hei', 'elo', 'syy', 'lok', 'mar', 'jou']
dayjs.locale({ ...finnish, monthsShort }, undefined, true)

/** The date library's locale for the organisation's country. The calendar for a date uses its language. */
export const getMomentLocale = () => (inFinland() ? 'fi' : 'en-gb')
/** The calendars for a range, and for a date with a time, use the user's language instead. */
export const getDateTimePickerLocale = () => (language() === ELanguageFI ? 'fi' : 'en-gb')

/** Monday in Finland, Sunday elsewhere. */
export const getPickerFirstDayOfWeek = (): 0 | 1 => (inFinland() ? 1 : 0)

interface PickerFormatOptions {
  /** Shows the weekday before the date. */
  showDate?: boolean
  /** For choosing a month. Ignored if the weekday shows. */
  showMonths?: boolean
}

/** "05.03.2024" or "05 Mar 2024" */
export function getDatePickerFormat({ showDate, showMonths }: PickerFormatOptions = {}) {
  if (showMonths && !showDate) return inFinland() ? 'MMMM YYYY' : 'MMM / YYYY'
  return `${showDate ? 'ddd ' : ''}${inFinland() ? 'DD.MM.YYYY' : 'DD MMM YYYY'}`
}

/** "05.03.2024 09:30" or "05 March 2024 - 09:30 AM" */
export function getDateTimePickerFormat(options: PickerFormatOptions = {}) {
  if (options.showDate || options.showMonths) return getDatePickerFormat(options)
  return inFinland() ? 'DD.MM.YYYY HH:mm' : 'DD MMMM YYYY - hh:mm A'
}

/**
 * Reads a day as people type it and files contain it: "5 Mar 2024" with or without a weekday, "5.3.2024", "05/03/2024"
 * (day first) and "2024-03-05".
 */
export function parsePickerDate(typed: string) {
  const text = typed.trim().replace(/^\p{L}+\.?\s+/u, '')
  const [, isoYear, isoMonth, isoDay] = /^(\d{4})-(\d\d?)-(\d\d?)$/.exec(text) ?? []
  if (isoYear) return getRealDate(Number(isoYear), Number(isoMonth), Number(isoDay))
  const form = /^(\d\d?)(?:[./-](\d\d?)[./-]|\s+(\p{L}{3,})\s+)(\d{4})$/u
  const [, day, month, name, year] = form.exec(text) ?? []
  return day ? getRealDate(Number(year), month ? Number(month) : monthNamed(name!), Number(day)) : null
}

/**
 * Reads a day near today, also in short: "8.1.27", or "8.1." and "8 Jan" for the one closest to today. A two-digit year
 * that isn't near could mean two centuries, so it is refused.
 */
export function parseNearDate(typed: string) {
  const whole = parsePickerDate(typed)
  if (whole) return whole
  const form = /^(?:\p{L}+\.?\s+)?(\d\d?)(?:[./](\d\d?)(?:[./](\d\d)?)?|\s+(\p{L}{3,})(?:\s+(\d\d))?)$/u
  const [, day, month, endOfYear, name, endAfterName = endOfYear] = form.exec(typed.trim()) ?? []
  if (!day) return null
  const thisYear = new Date(now()).getFullYear()
  const years = endAfterName ? [2000 + Number(endAfterName)] : [thisYear - 1, thisYear, thisYear + 1]
  const distance = (date: Date) => Math.abs(date.getTime() - now())
  const [nearest] = years
    .filter((year) => Math.abs(year - thisYear) <= 10)
    .map((year) => getRealDate(year, month ? Number(month) : monthNamed(name!), Number(day)))
    .filter((date) => date !== null)
    .sort((one, other) => distance(one) - distance(other))
  return nearest ?? null
}

/**
 * The number of the month that a word names in full or shortened; 0 for any other word. The country's names come first:
 * in Ireland "Mar" is March, even for a user with Finnish as language, where "marraskuu" is November.
 */
function monthNamed(word: string) {
  const find = (language: string) =>
    dayjs.Ls[language]!.months!.findIndex((name) => name.toLowerCase().startsWith(word.toLowerCase())) + 1
  const [ofCountry, ofUser] = [find(getMomentLocale()), find(getDateTimePickerLocale())]
  // "Mar" is March, but November in Finnish. Fields in Finland show numbers, so a name there is in the user's language.
  return inFinland() ? ofUser || ofCountry : ofCountry || ofUser
}

/** The same with a time, in 24-hour format or with AM and PM. If only a day is typed, the previous time of day stays. */
export function parsePickerDateTime(typed: string, before: Date | null = null) {
  const dayAlone = before && parsePickerDate(typed)
  if (dayAlone) {
    dayAlone.setHours(before.getHours(), before.getMinutes())
    return dayAlone
  }
  const [, day, hours, minutes, half] =
    /^(.+?)\s+(?:-\s*)?(\d\d?)[:.](\d\d)\s*([ap]m)?$/i.exec(typed.trim()) ?? []
  const date = day ? parseNearDate(day) : null
  const hour = half ? (Number(hours) % 12) + (half.toLowerCase() === 'pm' ? 12 : 0) : Number(hours)
  if (!date || hour > 23 || (half && Number(hours) > 12) || Number(minutes) > 59) return null
  date.setHours(hour, Number(minutes))
  return date
}

/** "01.03.2024 - 31.03.2024" or "Mar 1 2024 - Mar 31 2024" */
export const getRangeLabel = (start: Instant, end: Instant) =>
  [start, end]
    .map((day) =>
      dayjs(day)
        .locale(getMomentLocale())
        .format(inFinland() ? 'DD.MM.YYYY' : 'MMM D YYYY'),
    )
    .join(' - ')

/** From 00:00 of the first day to the last millisecond of the last one. The calendar's days are like "2024-03-01". */
export const getRangeOfDays = (firstDay: string, lastDay: string) => ({
  start: getDateFromModelDateString(firstDay)!,
  end: getDateEnd(getDateFromModelDateString(lastDay)!),
})

export interface ReadyRange {
  name: string
  startMoment: Date
  endMoment: Date
}

/** The ranges that a range field offers if its screen has none of its own. */
export function getReadyRanges(today: Instant): ReadyRange[] {
  const weekAgo = getDayAfter(today, -7)
  const lastMonth = getDayAfter(getMonthStart(today), -1)
  const endOfMonth = (day: Date) => getDateEnd(getDayAfter(getMonthEnd(day), -1))
  return [
    {
      name: t('daterangepicker.last_week'),
      startMoment: getWeekStart(weekAgo),
      endMoment: getWeekEnd(weekAgo),
    },
    {
      name: t('daterangepicker.last_2_weeks'),
      startMoment: getWeekStart(getDayAfter(today, -14)),
      endMoment: getWeekEnd(weekAgo),
    },
    {
      name: t('daterangepicker.this_month'),
      startMoment: getMonthStart(today),
      endMoment: endOfMonth(getDayAfter(today, 0)),
    },
    {
      name: t('daterangepicker.last_month'),
      startMoment: getMonthStart(lastMonth),
      endMoment: endOfMonth(lastMonth),
    },
  ]
}
