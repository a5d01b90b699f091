import { ECountryCodeUK, ECountryCodeUK_NIR, SMS_CHARACTER_LIMIT } from './constants'
import { getCountryCode } from './properties'
import { t } from './texts'

type Text = string | null | undefined

/** The counter below a text field: nothing if the field is empty or has plenty of room, a warning near the end. */
export function getRemainingCharacters(text: string, maxLength: number) {
  const left = maxLength - text.length
  return text && left < 5000
    ? { text: `${left} ${t('general.characters left')}`, isWarning: left < 10 }
    : null
}

/**
 * What is wrong with a text that is too long; null if it fits. A text that people act on is refused like this, not cut
 * off, because half of it would be taken for the whole.
 */
export const getLengthProblem = (text: string, max: number) =>
  text.length > max ? t('validation.too many characters', { max }) : null

/** The line below a text message: its length, and how many messages will be sent to that many people. */
export function getSmsCounter(text: string, receivers: number) {
  const messages = Math.ceil(text.length / SMS_CHARACTER_LIMIT) * Math.max(receivers, 1)
  return `${t('messages.characters typed', { characters: text.length })} ${t('messages.sms amount', { messages })}`
}

/** 1st, 2nd, 3rd, 4th ... */
export function getOrdinal(number: number) {
  const isTeen = number % 100 >= 11 && number % 100 <= 13
  return `${number}${(!isTeen && ['th', 'st', 'nd', 'rd'][number % 10]) || 'th'}`
}

/** The currency sign of the organisation's country. */
export function getCurrency() {
  const signs: Record<string, string> = {
    [ECountryCodeUK]: '£',
    [ECountryCodeUK_NIR]: '£',
    SG: '$',
    QA: '\ufdfc',
  }
  return signs[getCountryCode()] ?? '€'
}

/** Shortens a text at a space, or within a word if there is no space. */
export function truncateString(text: Text, maxLength: number, ellipsis = '...') {
  const trimmed = (text ?? '').trim()
  if (trimmed.length <= maxLength) return trimmed
  const piece = trimmed.slice(0, maxLength)
  const blank = piece.lastIndexOf(' ')
  return (blank < 0 ? piece : piece.slice(0, blank)) + ellipsis
}

/** One cell of a CSV file, as a text whose characters are byte values: `createBlob` writes them out. @public */
export function wrapCsvValue(value: Text, isLast = false) {
  const line = (value ?? '').replace(/\r\n|\r|\n/g, ' ').replaceAll('"', '""')
  const bytes = Array.from(new TextEncoder().encode(line), (byte) => String.fromCharCode(byte))
  return `"${bytes.join('')}"${isLast ? '' : ','}`
}

/**
 * The items of a list in an attribute. An item in single quotes may contain commas, and keeps its quotes. Undefined if
 * a quote isn't closed.
 * @public
 */
export function splitAttrString(text: string) {
  const items: string[] = []
  let rest = text
  while (rest) {
    const isQuoted = rest.startsWith("'")
    const length = isQuoted ? rest.indexOf("'", 1) + 1 : `${rest},`.indexOf(',')
    if (isQuoted && !length) return undefined
    items.push(rest.slice(0, length))
    rest = rest.slice(length + 1)
  }
  return items
}

/** Whether two lists have the same items the same number of times, in any order. 1 and "1" are equal. */
export function compareArrays(
  first: readonly unknown[] | null | undefined,
  second: readonly unknown[] | null | undefined,
) {
  if (!first || !second) return !first && !second
  const rest = [...second]
  return (
    first.length === second.length &&
    first.every((wanted) => {
      const place = rest.findIndex((one) => one == wanted)
      if (place >= 0) rest.splice(place, 1)
      return place >= 0
    })
  )
}

/** Whether a list contains the wanted item, or any of several. @public */
export const containsAny = <T>(list: readonly T[], wanted: T | readonly T[]) =>
  (Array.isArray(wanted) ? (wanted as readonly T[]) : [wanted as T]).some((one) => list.includes(one))

/** Two missing texts match. A missing text doesn't match any other. */
const ignoringCase = (matches: (text: string, part: string) => boolean) => (text: Text, part: Text) =>
  text && part ? matches(text.toUpperCase(), part.toUpperCase()) : !text && !part

/** @public */
export const compareStringsNoCase = ignoringCase((text, other) => text === other)
/** @public */
export const compareStringStartsWithNoCase = ignoringCase((text, part) => text.startsWith(part))
/** @public */
export const compareStringEndsWithNoCase = ignoringCase((text, part) => text.endsWith(part))
/** @public */
export const compareStringContainsNoCase = ignoringCase((text, part) => text.includes(part))

/** @public */
export const getDefaultIfNoValue = <T>(value: T | null | undefined, otherwise: T) => value ?? otherwise

/** A member's value, or what it returns if it is a method. Null without an object. @public */
export function getProperty(object: Record<string, unknown> | null | undefined, name: string): unknown {
  const member = object?.[name]
  return typeof member === 'function' ? member.call(object) : object ? member : null
}
