import { ECountryCodeFI, ECountryCodeIE, ECountryCodeUK, ECountryCodeUK_NIR } from './constants'
import { getCountryCode } from './properties'

/**
 * Each country's calling code, and how many digits may follow it: these tell a number of the country from a
 * neighbour's. An organisation in two countries has no entry, because nobody can tell there.
 */
const plans: Record<string, readonly [code: string, shortest: number, longest: number]> = {
  [ECountryCodeFI]: ['358', 7, 10],
  [ECountryCodeUK]: ['44', 10, 10],
  [ECountryCodeUK_NIR]: ['44', 10, 10],
  [ECountryCodeIE]: ['353', 7, 9],
}

/** The national number without prefix. Null if the text isn't a complete number of the organisation's country. */
export function nationalNumber(text: string) {
  const plan = plans[getCountryCode()]
  if (!plan) return null
  const [code, shortest, longest] = plan
  const digits = text.replace(/[\s()/-]/g, '')
  const [, number = ''] = new RegExp(`^(?:(?:\\+|00)?${code}|0)?([1-9]\\d*)$`).exec(digits) ?? []
  return number.length >= shortest && number.length <= longest ? number : null
}

/** "040 123 4567" as "+358401234567", because text messages need the country code. */
export function toInternational(text: string) {
  const number = nationalNumber(text)
  if (number) return `+${plans[getCountryCode()]![0]}${number}`
  return /^[\s\d()/+-]*$/.test(text) ? text.replace(/[\s()/-]/g, '').replace(/^00/, '+') : text
}

/** What a search finds a number by: as stored, and with and without the country code, as phones show a caller. */
export function getSoughtNumber(stored: string) {
  const number = nationalNumber(stored)
  return number ? `${stored} ${toInternational(stored)} 0${number}` : stored
}
