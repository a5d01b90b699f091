import { ECountryCodeFI, ECountryCodeUK, ECountryCodeUK_NIR } from './constants'
import { getCountryCode } from './properties'

const callingCodes: Record<string, string> = {
  [ECountryCodeFI]: '358',
  [ECountryCodeUK]: '44',
  [ECountryCodeUK_NIR]: '44',
}
const callingCode = () => callingCodes[getCountryCode()] ?? '353'

/** A number of the country without anything before the area; null for what is none, or none that is whole. */
export function nationalNumber(text: string) {
  const digits = text.replace(/[\s()/-]/g, '')
  const [, number] = new RegExp(`^(?:(?:\\+|00)?${callingCode()}|0)?([1-9]\\d{6,9})$`).exec(digits) ?? []
  return number ?? null
}

/** "040 123 4567" as "+358401234567": the numbers to which messages go have their country. */
export function toInternational(text: string) {
  const number = nationalNumber(text)
  if (number) return `+${callingCode()}${number}`
  return /^[\s\d()/+-]*$/.test(text) ? text.replace(/[\s()/-]/g, '').replace(/^00/, '+') : text
}
