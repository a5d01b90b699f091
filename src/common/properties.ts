import { ECountryCodeFI, ECountryCodeIE, ECountryCodeUK, ELocalizedCountryCodes } from './constants'
import { vl } from './vl'

interface TenantSettings {
  get(name: string): unknown
}

/** The organisation's settings. `src/model` adds them to `vl`; until then nothing is set. */
export const tenantSettings = () => (vl as { settings?: () => TenantSettings }).settings?.()

/** The text of one of the organisation's properties; null if it is missing. */
export function getPropertyValue(name: string): string | null {
  const properties = tenantSettings()?.get('properties') as { name: string; value?: unknown }[] | undefined
  const property = properties?.find((one) => one.name === name)
  return property ? String(property.value ?? '') : null
}

export const isOn = (value: string) => value === 'true' || value === '1'

/** Whether a property is on. With `allowNonBoolean`, any text except "false" switches it on. */
export function isPropertyEnabled(name: string, allowNonBoolean = false): boolean | null {
  const value = getPropertyValue(name)?.trim()
  if (value === undefined) return null
  return isOn(value) || (allowNonBoolean && value !== '' && value !== 'false')
}

/** Throws if the text isn't JSON. */
export function getPropertyJSONValues<T = unknown>(name: string): T | undefined {
  const value = getPropertyValue(name)
  return value ? (JSON.parse(value) as T) : undefined
}

export const splitCsv = (value: string | null | undefined) => (value ? value.split(',') : [])

/** The whole number in a text ("1.5" gives 1); null if the text isn't a number. */
export function wholeNumber(value: string | null | undefined): number | null {
  if (!value?.trim() || !Number.isFinite(Number(value))) return null
  const number = Number.parseInt(value, 10)
  return Number.isNaN(number) ? null : number
}

export const getPropertyCsvValues = (name: string) => splitCsv(getPropertyValue(name))
export const getPropertyIntValue = (name: string) => wholeNumber(getPropertyValue(name))

/** A period or limit. If it is missing, 0 or less, the usual one counts. */
export function getPropertyAmount(name: string, usual: number) {
  const amount = getPropertyIntValue(name) ?? 0
  return amount > 0 ? amount : usual
}

/** Whether this is a demo organisation. */
export const isInDemo = () => isPropertyEnabled('demo')

export const getCountryCode = () => (tenantSettings()?.get('country') as string | undefined) || ECountryCodeIE
export const checkCountryCode = (code: string) => getCountryCode() === code
export const inFinland = () => checkCountryCode(ECountryCodeFI)

/** The country whose date formats apply. */
export function getCountryCodeForLocalization() {
  const country = getCountryCode()
  return ELocalizedCountryCodes.find((code) => code === country) ?? ECountryCodeUK
}
