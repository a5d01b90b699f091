import { ECountryCodeFI, ECountryCodeIE, ECountryCodeUK, ECountryCodeUK_NIR } from './constants'
import { getCountryCode } from './properties'

/**
 * Calling code, and how many digits may follow it: by these a neighbour's number is told from an own one. Where an organisation
 * works in two countries nobody can tell.
 */
const plans: Record<string, readonly [code: string, shortest: number, longest: number]> = {
  [ECountryCodeFI]: ['358', 7, 10],
  [ECountryCodeUK]: ['44', 10, 10],
  [ECountryCodeUK_NIR]: ['44', 10, 10],
  [ECountryCodeIE]: ['353', 7, 9],
}

/** A number of the country without anything before the area; null for what is none, or none that is whole. */
export function nationalNumber(text: string) {
  const plan = plans[getCountryCode()]
  if (!plan) return null
  const [code, shortest, longest] = plan
  const digits = text.replace(/[\s()/-]/g, '')
  const [, number = ''] = new RegExp(`^(?:(?:\\+|00)?${code}|0)?([1-9]\\d*)$`).exec(digits) ?? []
  return number.length >= shortest && number.length <= longest ? number : null
}

/** "040 123 4567" as "+358401234567": the numbers to which messages go have their country. */
export function toInternational(text: string) {
  const number = nationalNumber(text)
  if (number) return `+${plans[getCountryCode()]![0]}${number}`
  return /^[\s\d()/+-]*$/.test(text) ? text.replace(/[\s()/-]/g, '').replace(/^00/, '+') : text
}

/** By which a number is found: as it is stored, and with and without its country, as a telephone shows who has called. */
export function getSoughtNumber(stored: string) {
  const number = nationalNumber(stored)
  return number ? `${stored} ${toInternational(stored)} 0${number}` : stored
}
