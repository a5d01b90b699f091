import { getRealDate, parseUiDate } from './dates'
import { getCountryCodeForLocalization, inFinland } from './properties'
import { t, tKey, type TextKey } from './texts'

/** The result of a field check, with a message if it fails, and with the value if the check has read one. */
export interface CheckResult {
  isValid: boolean
  message?: string
  value?: unknown
}

type Text = string | null | undefined

const valid: CheckResult = { isValid: true }
const emptyIsValid: CheckResult = { isValid: true, value: null }

export const check = (isValid: boolean, message: TextKey): CheckResult =>
  isValid ? valid : { isValid: false, message: t(message) }

/** Most checks whose names begin with "try" accept empty values. */
const isEmpty = (value: unknown): value is null | undefined | '' => value == null || value === ''

/** @public */
export const validateUsername = (value: Text) => check(!isEmpty(value), 'validation.enter a value')
/** @public */
export const tryValidateUsername = (value: Text) => (value == null ? valid : validateUsername(value))

const email = /^[\w!$&'*+/=^`{|}~-]+(\.[\w!$&'*+/=^`{|}~-]+)*@([a-z\d-]+\.)+[a-z\d-]*[a-z\d]{2}$/i

export const validateEmail = (value: Text) => check(email.test(value ?? ''), 'validation.enter a valid email')
export const tryValidateEmail = (value: Text) => (isEmpty(value) ? valid : validateEmail(value))

/** For texts and lists. Numbers have no length and fail. */
export const validateNotNullOrEmpty = (value: unknown) =>
  check(!!(value as { length?: number } | null | undefined)?.length, 'validation.enter a value')
export const validateNotNullOrEmptyIfString = (value: unknown) => check(!!value, 'validation.enter a value')

const isInstant = (value: string | number | Date) => !Number.isNaN(new Date(value).getTime())

function isModelDate(text: string) {
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)\s*$/.exec(text) ?? []
  return !!year && getRealDate(Number(year), Number(month), Number(day)) !== null
}

export const validateModelDateTime = (value: string | number | Date | null | undefined) =>
  check(value != null && isInstant(value), 'validation.enter a valid date')
export const tryValidateModelDateTime = (value: string | number | Date | null | undefined) =>
  isEmpty(value) ? valid : validateModelDateTime(value)
export const tryValidateModelDate = (value: Text) =>
  check(isEmpty(value) || isModelDate(value), 'validation.enter a valid date')
export const tryValidateModelDateOrDateTime = (value: string | number | null | undefined) =>
  check(
    isEmpty(value) || isInstant(String(value).trim() ? Number(value) : NaN) || isModelDate(String(value)),
    'validation.enter a valid date',
  )

/** Checks a day typed in the format of the date fields. The result's value is that day. @public */
export function tryValidateUiDate(value: Text): CheckResult {
  if (isEmpty(value)) return emptyIsValid
  const date = parseUiDate(value)
  if (date) return { isValid: true, value: date }
  return { isValid: false, message: getInvalidDateText() }
}

/** The placeholder of an empty date field: "e.g. '18 Feb 1927'". */
export const getDateExample = (example = tKey(`placeholders.date fmt.${getCountryCodeForLocalization()}`)) =>
  t('placeholders.enter date', { fmt: example })

/** The message below a date field whose text isn't a date: "Enter a valid date (e.g. '18 Feb 1927')". */
export const getInvalidDateText = (example?: string) =>
  `${t('validation.enter a valid date')} (${getDateExample(example)})`

/** The century signs of a Finnish identity code. Further signs tell apart people with the same birthday and number. */
const centuries = { '+': 1800, '-YXWVU': 1900, ABCDEF: 2000 }

/** The last character of a Finnish personal identity code, calculated from its digits: the birth date and the number. */
export const checkCharacterOf = (digits: string) => '0123456789ABCDEFHJKLMNPRSTUVWXY'[Number(digits) % 31]

/** Whether a text is a Finnish personal identity code. */
export function isPersonalIdentityCode(text: string) {
  const [, day, month, year, century, number, last] =
    /^(\d\d)(\d\d)(\d\d)([+\-YXWVUA-F])(\d{3})([\dA-FHJ-NPR-Y])$/.exec(text) ?? []
  if (!day) return false
  const [, firstYear] = Object.entries(centuries).find(([signs]) => signs.includes(century!))!
  return (
    getRealDate(firstYear + Number(year), Number(month), Number(day)) !== null &&
    checkCharacterOf(day + month! + year! + number!) === last
  )
}

/** Writes a Finnish identity code in capitals. Any other text stays as it is. */
export function tidyIdentityCode(text: string) {
  const code = text.trim().toUpperCase()
  return isPersonalIdentityCode(code) ? code : text
}

export const tryValidateHealthCareId = (value: Text) =>
  check(!inFinland() || isEmpty(value) || isPersonalIdentityCode(value), 'validation.invalid healthcareid')

type Numeric = string | number | null | undefined

function isNumberBetween(value: Numeric, min: number, max: number) {
  const text = String(value ?? '')
  return text !== '' && !/\s/.test(text) && Number(text) >= min && Number(text) <= max
}

export const validateNumberBetween = (value: Numeric, min: number, max: number): CheckResult =>
  isNumberBetween(value, min, max)
    ? valid
    : { isValid: false, message: t('validation.enter a number between', { min, max }) }
/** Accepts 0 too. */
export const validatePositiveNumber = (value: Numeric) =>
  check(isNumberBetween(value, 0, Number.MAX_VALUE), 'validation.enter a number')
/** @public */
export const tryValidatePositiveNumber = (value: Numeric) =>
  isEmpty(value) ? emptyIsValid : validatePositiveNumber(value)

/** Refuses spaces at either end, line breaks, and a single character. */
export const validatePassword = (value: Text) =>
  check(isEmpty(value) || /^\S.*\S$/.test(value), 'validation.leading or trailing whitespace')

const match = (value: Text, other: Text, retype: TextKey, different: TextKey) =>
  check((value ?? '') === (other ?? ''), isEmpty(value) ? retype : different)

/** Whether the retyped password matches the other field. */
export const validateMatchingPasswd = (value: Text, other: Text) =>
  match(value, other, 'general.retype password', 'validation.passwords not matching')
/** @public */
export const tryValidateMatchingPasswd = (value: Text, other?: Text) =>
  isEmpty(value) && other == null ? emptyIsValid : validateMatchingPasswd(value, other)
/** @public */
export const validateMatchingPasswdNurse = (value: Text, other: Text) =>
  match(value, other, 'general.retype pin code', 'validation.pin codes not matching')
/** @public */
export const tryValidateMatchingPasswdNurse = (value: Text, other?: Text) =>
  isEmpty(value) && other == null ? emptyIsValid : validateMatchingPasswdNurse(value, other)

export const isFinnishPostalCode = (text: string) => /^\d{5}$/.test(text) && text !== '00000'

export const validateTrimmedPostalCode = (value: Text) =>
  check(isEmpty(value) || !inFinland() || isFinnishPostalCode(value.trim()), 'validation.enter a postal code')

const localPhone = /^[+\d][\d /()-]*$/
/** "+", a country calling code of E.164, 1 to 14 digits. */
const internationalPhone = new RegExp(
  `^\\+(?:${[
    '[17]',
    '2[07]|3[0-469]|4[013-9]|5[1-8]|6[0-6]|8[1246]|9[0-58]',
    '(?:2[1-689]|3[578]|42|5[09]|6[7-9]|8[035789]|9[679])\\d',
  ].join('|')})\\d{1,14}$`,
)

export const tryValidatePhonenumber = (value: Text, allowLocal = false) =>
  allowLocal
    ? check(isEmpty(value) || localPhone.test(value), 'validation.enter valid phonenumber')
    : check(isEmpty(value) || internationalPhone.test(value), 'validation.enter international format')
export const tryValidatePhonenumberAllowLocal = (value: Text) => tryValidatePhonenumber(value, true)

/** @public */
export function validateStringLength(value: Text, min: number, max: number) {
  const length = value?.length ?? 0
  return check(length >= min && length <= max, 'validation.invalid code length')
}
