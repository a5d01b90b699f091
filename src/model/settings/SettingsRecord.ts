import type { AddressRecord } from '../address/AddressRecord'

export interface PropertyRecord {
  name: string
  type: string
  value: string
}

/** Labels of one of the organisation's custom fields, in one language. */
export interface CustomFieldModel {
  key: string
  locale: 'en-US' | 'fi-FI' | 'en-IE'
  c1: string
  c2: string
  c3: string
  t1: string
  required: boolean
  /** Names separated by commas without spaces. "mobile" is the phone. */
  uiPlacement: string
}

export const countries = ['FI', 'GB', 'GB-NIR', 'IE', 'UKIE'] as const
export type Country = (typeof countries)[number]

/** A visit type as the settings contain it. Its prices are in a record of their own. */
export interface SettingsVisitType {
  id: number
  identifier: string
  nameFI: string
  nameEN: string
  vat: number | null
  price: number | null
  removed: boolean
}

export interface InvoiceContactRecord {
  id: number
  identifier: string
  nameFI: string
  nameEN: string
  removed: boolean
}

export interface SettingsRecord {
  id: number | null
  customerName: string
  country: Country
  /** IANA name. */
  timezone: string
  /** Minutes east of UTC at the time of the sign-in. */
  timeZoneOffset: number
  companyAddress: AddressRecord
  features: { sleepIn: boolean }
  importInterfaces: { cibit: boolean; mhc: boolean; tvelho: boolean }
  draggingResolutionMin: number
  disableNurseSchedule: boolean
  incidentReports: boolean
  enableOptimization: boolean
  optimizerUrl: string
  defaultOptimizerProfile: string
  intercomId: string
  visitTypes: SettingsVisitType[]
  formsOfService: InvoiceContactRecord[]
  clientCustom1Model: CustomFieldModel[]
  nurseCustom1Model: CustomFieldModel[]
  properties: PropertyRecord[]
}

export interface VisitTypePriceRecord {
  id?: number | null
  /** Identifies a price that isn't saved yet. Cells refer to it by `priceUIID`. */
  UIID?: string
  productId: number | null
  name: string | null
  price: number | null
  color?: string
}

/** The rows of the price table by their day numbers; the last one is for holidays. */
export const dayColumns = [
  'isSunday',
  'isMonday',
  'isTuesday',
  'isWednesday',
  'isThursday',
  'isFriday',
  'isSaturday',
  'isHoliday',
] as const
export type DayColumn = (typeof dayColumns)[number]

/** A cell of the price table: exactly one of the days is true. */
export interface VisitTimeTypeRecord extends Record<DayColumn, boolean> {
  id?: number | null
  visitTypeId: number | null
  /** "00:00:00" to "23:00:00"; in the holiday row "-12:00:00" to "35:00:00". */
  hour: string
  priceId: number | null
  priceUIID?: string
}

export interface VisitTypeRecord {
  id: number | null
  identifier: string | null
  integrationInfo: { PSOPOsatunnus: string | null } | null
  nameFI: string | null
  nameEN: string | null
  vat: number | null
  /** Minutes to which billed time is rounded. */
  roundingMethod: number | null
  splitTimeGroups: boolean
  removed?: boolean
  prices: VisitTypePriceRecord[]
  timeTypes: VisitTimeTypeRecord[]
}

export interface HolidayRecord {
  id: number
  country: string | null
  /** Noon on that day. */
  date: number
  type: string
  description: string
}

/** A preference of one user. */
export interface PreferenceRecord {
  id: number | null
  name: string
  type: string
  value: string
}

export interface MedicationFormRecord {
  id: number
  form: string
  /** The name by "en-US" and "fi-FI". */
  translations: Record<string, { value: string }>
}

/** Why a medicine was not given. */
export interface ReasonCodeRecord {
  id: number
  code: string
  description: string
  createdAt: string
  updatedAt: string
  /** Null while the code is in use. */
  deletedAt: string | null
  tenantId: number | null
}
