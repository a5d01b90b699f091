import { TIME_DAY } from '../src/common/constants'
import { separateFrequency } from '../src/common/frequency'
import { asText } from './fields'
import { illegal } from './refusal'
import { weekdayOf } from './zone'

/** How a series repeats. With `weekdays` the interval counts weeks from Monday. */
export interface Frequency {
  unit: 'days' | 'months'
  interval: number
  weekdays?: number[]
}

const units = { years: ['months', 12], months: ['months', 1], weeks: ['days', 7], days: ['days', 1] } as const

/** Reads a frequency text: null if there is none. Refuses a text that isn't a frequency. */
export function readFrequency(value: unknown): Frequency | null {
  const text = asText(value)
  const parts = separateFrequency(text)
  if (!parts) throw illegal(`"${text}" is no repetition`)
  const { weekdays, ...intervals } = parts
  for (const [unit, count] of Object.entries(intervals)) {
    if (!Object.hasOwn(units, unit) || !/^\d{1,4}$/.test(count)) throw illegal(`"${text}" is no repetition`)
  }
  if (weekdays) {
    const days = [...new Set(weekdays)].toSorted((one, other) => one - other)
    return { unit: 'days', interval: 7 * Number(intervals.weeks ?? 1), weekdays: days }
  }
  const longest = (Object.keys(units) as (keyof typeof units)[]).find((unit) => intervals[unit])
  if (!longest) return null
  const [unit, length] = units[longest]
  return { unit, interval: length * Number(intervals[longest]) }
}

export const isSameFrequency = (one: string | null, other: string | null) =>
  JSON.stringify(readFrequency(one)) === JSON.stringify(readFrequency(other))

/** The same day some months later, or the last day of a shorter month. */
function addMonths(day: number, months: number) {
  const date = new Date(day * TIME_DAY)
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth() + months]
  const lastOfMonth = new Date(Date.UTC(year, month + 1, 0)).getUTCDate()
  return Date.UTC(year, month, Math.min(date.getUTCDate(), lastOfMonth)) / TIME_DAY
}

/** The days of a frequency from a day on, without end. Intervals are counted from `anchor`. */
export function* daysOf({ unit, interval, weekdays }: Frequency, anchor: number, from: number) {
  if (unit === 'months') {
    const monthsBetween = Math.floor((from - anchor) / 31)
    for (let months = Math.max(0, Math.floor(monthsBetween / interval)) * interval; ; months += interval) {
      const day = addMonths(anchor, months)
      if (day >= from) yield day
    }
  }
  const start = weekdays ? anchor - weekdayOf(anchor) + 1 : anchor
  for (let day = start + Math.max(0, Math.floor((from - start) / interval)) * interval; ; day += interval) {
    for (const weekday of weekdays ?? [1]) {
      const chosen = day + weekday - 1
      if (chosen >= from && chosen >= anchor) yield chosen
    }
  }
}

/** A little more than a year of a daily series: endless ones can't be listed for an unlimited range. */
export const mostOccurrences = 400
