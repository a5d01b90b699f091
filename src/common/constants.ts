/** Shared codes. The back end, the stored settings and the translation keys use these texts too. */

export const ELanguageFI = 'fi-FI'
export const ELanguageEN = 'en-US'

export const EUserRoleSystemAdmin = 'ROLE_SYSTEM_ADMIN'
export const EUserRoleSuperAdmin = 'ROLE_SUPERADMIN'
export const EUserRoleAdmin = 'ROLE_ADMIN'
export const EUserRoleManager = 'ROLE_MANAGER'
export const EUserRoleEnquiryAdmin = 'ROLE_ENQUIRYADMIN'
export const EUserRoleCarer = 'ROLE_CARER'
export const EUserRoleContact = 'ROLE_CONTACT'
export const EUserRoleClientCoordinator = 'ROLE_CLIENT_COORDINATOR'

const userRoles = [
  EUserRoleSystemAdmin,
  EUserRoleSuperAdmin,
  EUserRoleAdmin,
  EUserRoleManager,
  EUserRoleEnquiryAdmin,
  EUserRoleCarer,
  EUserRoleContact,
  EUserRoleClientCoordinator,
] as const
export type UserRole = (typeof userRoles)[number]

export const ECountryCodeFI = 'FI'
export const ECountryCodeUK = 'GB'
export const ECountryCodeUK_NIR = 'GB-NIR'
export const ECountryCodeIE = 'IE'
/** @public */
export const ECountryCodeUKIE = 'UKIE'
/** The countries that have their own date formats. */
export const ELocalizedCountryCodes = [ECountryCodeFI, ECountryCodeUK, ECountryCodeIE] as const

export const ENurseTravelMethodUnspecified = 'UNSPECIFIED'
export const ENurseTravelMethodCar = 'CAR'
export const ENurseTravelMethodBicycle = 'BICYCLE'
export const ENurseTravelMethodWalking = 'WALKING'
export const EGenderUnspecified = 'UNSPECIFIED'

/** Durations in milliseconds. Never use them to get to another calendar day. */
export const TIME_SECOND = 1000
export const TIME_MINUTE = 60 * TIME_SECOND
export const TIME_HOUR = 60 * TIME_MINUTE
export const TIME_DAY = 24 * TIME_HOUR

/** The number of characters in one text message. */
export const SMS_CHARACTER_LIMIT = 67
/** Kilometres in a mile. */
export const MILE_CONVERSION_RATE = 1.609344

/** Comparators; each value is also the key of its label in the texts "comparators". @public */
export const EComparatorGreaterThan = 'gt',
  EComparatorLessThan = 'lt',
  EComparatorEqual = 'eq',
  EComparatorNotEqual = 'ne',
  EComparatorUnknown = 'unknown',
  EComparatorKnown = 'known',
  EComparatorStartsWith = 'starts with',
  EComparatorEndsWith = 'ends with',
  EComparatorContains = 'contains',
  EComparatorDoesNotContain = 'does not contain'

/** Dose slots: fields of a medicine's dose counts and of a day's administration record. */
export const EnumMorning = 'morning'
export const EnumAm = 'am'
export const EnumPm = 'pm'
export const EnumEvening = 'evening'
export const EnumNight = 'night'
export const EnumOther = 'other'

/** What a box of the administration record shows. */
export const EnumMul = 'MUL'
export const EnumX = 'x'
export const EnumSpace = '\u00a0'
/** @public */
export const EnumMedicineAdministrationCodeNA = 'NA'

/** Codes of administration notes. */
export const EnumMedicineNotAdministered = 'MEDICINE_NOT_ADMINISTERED'
export const EnumMedicineShouldHaveGiven = 'MEDICINE_SHOULD_HAVE_GIVEN'
export const EnumMedicineGivenTooManyTimes = 'MEDICINE_GIVEN_TOO_MANY_TIMES'

/**
 * Sent with a repeated save in place of its record's `ETag`, and fits none: the back end repeats its answer if the save has arrived
 * before, and otherwise refuses it.
 */
export const noState = '"none"'
