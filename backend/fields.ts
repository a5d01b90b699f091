import { genders, type CustomValues } from '../src/model/user/UserRecord'
import { illegal } from './refusal'
import { idFrom, listFrom, recordFrom, text, written } from './wire'

/** A reader for each field. A new field of a record doesn't compile until it has one here. */
export type Readers<T> = { [K in keyof T]-?: (value: unknown, stored: T[K]) => T[K] }

/** For a field that no request can change. */
export const kept = <T>(_value: unknown, stored: T): T => stored

/** Reads a changed record. Missing keys keep their stored values; unknown keys are ignored. */
export const readFields = <T extends object>(body: unknown, stored: T, readers: Readers<T>): T =>
  readSome(body, stored, readers as Partial<Readers<T>>)

/** The same for requests that may change only some of the fields. */
export function readSome<T extends object>(body: unknown, stored: T, readers: Partial<Readers<T>>): T {
  const sent = recordFrom<T>(body)
  const record = { ...stored }
  for (const key of Object.keys(readers) as (keyof T)[]) {
    const value: unknown = sent[key]
    // A value that comes back unchanged is accepted, even if the rules have changed since.
    if (value !== undefined && value !== record[key]) record[key] = readers[key]!(value, stored[key])
  }
  return record
}

/** The same for records with fields that aren't known here: those are stored as they are sent. */
export function readOpen<T extends object>(body: unknown, stored: T, readers: Partial<Readers<T>>): T {
  const others = Object.entries(recordFrom<T>(body)).filter(([name]) => !Object.hasOwn(readers, name))
  for (const [, value] of others) text(JSON.stringify(value))
  return { ...readSome(body, stored, readers), ...Object.fromEntries(others) }
}

export const asText = (value: unknown) => text(value)
export const asFlag = (value: unknown): boolean =>
  value === true || value === 'true' || value === 1 || value === '1'
export const asId = (value: unknown) => idFrom(value)

/** No number in a record is larger. */
const largest = 1e12

export function asNumber(value: unknown): number | null {
  if (value === null || value === '') return null
  const number = typeof value === 'boolean' ? NaN : Number(written(value))
  if (!(Math.abs(number) <= largest)) throw illegal(`"${value}" is no number`)
  return number
}

/** Accepts only the given words. */
export const asOneOf =
  <T extends string>(...words: T[]) =>
  (value: unknown): T => {
    if (!words.includes(value as T)) throw illegal(`"${written(value)}" is none of ${words.join(', ')}`)
    return value as T
  }

/** Stores `empty` if the request empties the field. */
export const asOptional =
  <T, Empty>(read: (value: unknown) => T, empty: Empty) =>
  (value: unknown): T | Empty =>
    value === null || value === '' ? empty : read(value)

export const asGender = asOptional(asOneOf(...genders), 'UNSPECIFIED' as const)

/** A list, each entry read in the same way. */
export const asListOf =
  <T>(read: (value: unknown) => T) =>
  (value: unknown): T[] =>
    value === null ? [] : listFrom(value).map(read)

/** A record within a record: null empties it, missing keys keep their values. */
export const asPart =
  <T extends object>(whenEmpty: T, readers: Readers<T>) =>
  (value: unknown, stored: T): T =>
    value === null ? whenEmpty : readFields(value, stored, readers)

const asCustomText = (value: unknown) => (value === null ? null : asText(value))

/** Custom fields are sent with every list of people. */
const maxCustomFields = 1000

/** The organisation's custom fields: texts by key. */
export function asCustomValues(value: unknown, stored: CustomValues): CustomValues {
  if (value === null) return {}
  if (typeof value !== 'object' || Array.isArray(value)) throw illegal('A record is expected')
  const sent = Object.entries(value as CustomValues).map(([key, entry]) => {
    const before = (Object.hasOwn(stored, key) && stored[key]) || {
      key,
      c1: null,
      c2: null,
      c3: null,
      t1: null,
    }
    const readers = { key: kept, c1: asCustomText, c2: asCustomText, c3: asCustomText, t1: asCustomText }
    return [key, readFields(entry ?? {}, before, readers)]
  })
  const values = { ...stored, ...Object.fromEntries(sent) }
  if (Object.keys(values).length > maxCustomFields) throw illegal('There are too many custom fields')
  return values
}
