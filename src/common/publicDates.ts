import { now } from './clock'
import { ELanguageFI } from './constants'
import type { Instant } from './dates'
import { language, tKey } from './texts'

/** Formats a date by language alone, because the organisation's country isn't known before the sign-in. */
function dayAndMonth(date: Date) {
  return language() === ELanguageFI
    ? `${date.getDate()}.${date.getMonth() + 1}.`
    : `${date.getDate()} ${tKey(`calendar.month_names_short_${date.getMonth()}`)}`
}

/** "5.3.2024" or "5 Mar 2024" */
export function getDateStringPublic(d: Instant) {
  const date = new Date(d)
  return `${dayAndMonth(date)}${language() === ELanguageFI ? '' : ' '}${date.getFullYear()}`
}

/** "5.3." or "5 Mar", with the year if it isn't the current one. */
export function getDateStringYearIfNeededPublic(d: Instant) {
  const date = new Date(d)
  return date.getFullYear() === new Date(now()).getFullYear() ? dayAndMonth(date) : getDateStringPublic(date)
}

const numbersOf = (d: Instant, between: string) => {
  const date = new Date(d)
  return [date.getDate(), date.getMonth() + 1, date.getFullYear()].join(between)
}

/** The date in the export for the Saturn payroll: "5/3/2024". @public */
export const getSaturnDateString = (d: Instant) => numbersOf(d, '/')
/** The date in that export's file name: "5_3_2024". @public */
export const getSaturnFilenameDateString = (d: Instant) => numbersOf(d, '_')

/** A person's age today, in whole years. @public */
export function getAge(dateOfBirth: number) {
  const birth = new Date(dateOfBirth)
  const today = new Date(now())
  const sinceBirthday = today.getMonth() - birth.getMonth() || today.getDate() - birth.getDate()
  return today.getFullYear() - birth.getFullYear() - (sinceBirthday < 0 ? 1 : 0)
}

/** The name of the device's time zone ("Eastern European Standard Time"); null if it has none. */
export const getTimeZone = () => /\((.*)\)/.exec(new Date(now()).toString())?.[1] ?? null
