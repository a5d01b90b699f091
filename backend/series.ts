import { separateFrequency } from '../src/common/frequency'
import { asText } from './fields'
import { illegal } from './refusal'
import { dayOf, instantOf, localTime, startOfDay, weekdayOf } from './zone'

/** How a series repeats. With `weekdays` the interval counts weeks from Monday. */
export interface Frequency {
  unit: 'days' | 'months'
  interval: number
  weekdays?: number[]
}

/** What the occurrences of a series follow from. */
export interface Rule {
  frequency: string | null
  /** Slot of the first occurrence: it is there whatever the frequency says. */
  slotStartTime: number
  /** The day from which intervals count; the first occurrence may lie later. */
  seriesStartTime: number | null
  /** An occurrence that starts then or later doesn't exist. */
  seriesEndTime: number | null
}

const units = { years: ['months', 12], months: ['months', 1], weeks: ['days', 7], days: ['days', 1] } as const

/** Reads a frequency text: null for none, a refusal for a text that is no frequency. */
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

/** The day that lies some months after another; a month without that day takes its last one. */
function addMonths(day: number, months: number) {
  const date = new Date(day * 86_400_000)
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth() + months]
  const lastOfMonth = new Date(Date.UTC(year, month + 1, 0)).getUTCDate()
  return Date.UTC(year, month, Math.min(date.getUTCDate(), lastOfMonth)) / 86_400_000
}

/** The days of a frequency from a day on, without end; intervals count from `anchor`. */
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

/** A year and a little of a daily series: endless ones can't be written out for any length of time. */
export const mostOccurrences = 400

/** The slot starts of a series in [from, to), each at the same clock time. */
export function occurrences(rule: Rule, from: number, to: number, zone: string) {
  const { slotStartTime, seriesStartTime, seriesEndTime } = rule
  const first = localTime(slotStartTime, zone)
  const starts = slotStartTime >= from && slotStartTime < to ? [slotStartTime] : []
  const frequency = readFrequency(rule.frequency)
  if (!frequency) return starts
  const anchor = Math.min(first.day, dayOf(seriesStartTime ?? slotStartTime, zone))
  const end = Math.min(to, seriesEndTime ?? Infinity)
  for (const day of daysOf(frequency, anchor, Math.max(first.day + 1, dayOf(from, zone)))) {
    const start = instantOf({ day, time: first.time }, zone)
    if (start >= end) return starts
    if (start >= from && starts.push(start) > mostOccurrences) throw illegal('The range is too long')
  }
  return starts
}

export const occurrenceOn = (rule: Rule, day: number, zone: string): number | undefined =>
  occurrences(rule, startOfDay(day, zone), startOfDay(day + 1, zone), zone)[0]
