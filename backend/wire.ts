import { TIME_DAY } from '../src/common/constants'
import { illegal } from './refusal'
import { dayOf, instantOf, startOfDay } from './zone'

/** Reads values from requests, which may have several forms, into the one form that is stored and sent. */

/** A record from a request: keys may be missing, and values may have other forms. */
export type Body = Record<string, any>

const nothing = (value: unknown) => value === undefined || value === null || value === ''

/** A number or text as text; refuses a list or record. */
export function written(value: unknown) {
  if (typeof value === 'object') throw illegal('A text or number is expected')
  return String(value)
}

/** An id, sent as a number or as digits. */
export function idFrom(value: unknown): number | null {
  if (nothing(value)) return null
  const digits = written(value)
  const id = Number(digits)
  if (!/^-?\d+$/.test(digits) || !Number.isSafeInteger(id)) throw illegal(`"${digits}" is no id`)
  return id
}

/** A list. Refuses one far longer than any screen sends, which would keep everybody waiting. */
export function listFrom(value: unknown): unknown[] {
  if (!Array.isArray(value)) throw illegal('A list is expected')
  if (value.length > 5000) throw illegal('The list is too long')
  return value
}

/** Ids from a list, or from a text with commas. */
export function idsFrom(value: unknown): number[] {
  if (nothing(value)) return []
  const list = listFrom(typeof value === 'string' ? value.split(',') : value)
  return list.map(idFrom).filter((id) => id !== null)
}

/** Some thousand years from now. Days and series can still be counted from there. */
const latest = 2e14

/** An instant: a number, a text of digits or an ISO 8601 text. */
export function instantFrom(value: unknown): number | null {
  if (nothing(value)) return null
  const text = written(value).trim()
  const isNumber = /^-?\d+(\.\d+)?$/.test(text)
  // `Date.parse` alone finds a date in nearly any text with a number, and reads a time without a zone in this machine's zone.
  const isIso = /^\d{4}-\d\d-\d\d([T ][\d:.]+ ?(Z|[+-]\d\d(:?\d\d)?))?$/i.test(text)
  const instant = isNumber ? Math.round(Number(text)) : isIso ? Date.parse(text) : NaN
  if (Number.isNaN(instant) || Math.abs(instant) > latest) throw illegal(`"${text}" is no time`)
  return instant
}

/** An instant that must be there. */
export function momentFrom(value: unknown): number {
  const moment = instantFrom(value)
  if (moment === null) throw illegal('A time is missing')
  return moment
}

/** The range that an address names. */
export function rangeOf(params: Record<string, string>): [start: number, end: number] {
  const [start, end] = [momentFrom(params.start), momentFrom(params.end)]
  if (end < start) throw illegal('The range ends before it starts')
  return [start, end]
}

/** A calendar day: "yyyy-mm-dd", or any instant of that day in the zone. Days count from 1 January 1970. */
export function dayFrom(value: unknown, zone: string): number | null {
  if (nothing(value)) return null
  const date = /^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(written(value).trim())
  if (!date) return dayOf(momentFrom(value), zone)
  const [year, month, day] = [Number(date[1]), Number(date[2]) - 1, Number(date[3])]
  const midnight = new Date(Date.UTC(year, month, day))
  // "0026" is a year typed with two digits, and would be read as 1926.
  if (year < 100 || midnight.getUTCMonth() !== month || midnight.getUTCDate() !== day)
    throw illegal(`"${value}" is no date`)
  return midnight.getTime() / TIME_DAY
}

export const noonOf = (day: number | null, zone: string) =>
  day === null ? null : instantOf({ day, time: 43_200_000 }, zone)

export const midnightOf = (day: number | null, zone: string) => (day === null ? null : startOfDay(day, zone))

/** The last moment of a day. */
export const endOf = (day: number | null, zone: string) =>
  day === null ? null : startOfDay(day + 1, zone) - 1

/** Midnight UTC, as dates of medicines are sent. */
export const utcMidnightOf = (day: number | null) => (day === null ? null : day * TIME_DAY)

/** Nobody types longer texts, and they would be sent to every phone with each list. */
const longestText = 10_000

export const text = (value: unknown, longest = longestText) => {
  const read = nothing(value) ? '' : written(value)
  if (read.length > longest) throw illegal(`The text is longer than ${longest} characters`)
  return read
}

/** The same for a phone's queued saves, but cuts the text: a phone would send a refused one again for ever. */
export const cutText = (value: unknown, longest = longestText) =>
  nothing(value) ? '' : written(value).slice(0, longest)

/** Checks that a body is a record, and drops the fields of the phone's document store. */
export function recordFrom<T extends object>(body: unknown): Partial<T> {
  if (typeof body !== 'object' || body === null || Array.isArray(body)) throw illegal('A record is expected')
  const { _id, _rev, vl_lastFetchTime, ...record } = body as Record<string, unknown>
  return record as Partial<T>
}
