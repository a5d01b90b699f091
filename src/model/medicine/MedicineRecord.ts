import type { FileRecord } from '../file/FileRecord'

/** The times of day at which medicines are given. */
export const medicineSlots = ['morning', 'am', 'pm', 'evening', 'night'] as const
export type MedicineSlot = (typeof medicineSlots)[number]

export type Weekday = 'monday' | 'tuesday' | 'wednesday' | 'thursday' | 'friday' | 'saturday' | 'sunday'

export const medicineRates = [
  'Daily',
  'Every other day',
  'Weekly',
  'Other',
  'Daily deprecated',
  'Every x',
] as const
type MedicineRate = (typeof medicineRates)[number]

export interface WeeklyRule {
  time: MedicineSlot
  weeklyTimes: Partial<Record<Weekday, number | null>>
}

export interface Quantity {
  /** As it was typed. */
  value: number | string | null
  unit: string | null
}

export interface IngredientRecord {
  id?: number | string | null
  isActive: boolean
  text: { div: string }
  strength: { numerator: Quantity; denominator: Quantity }
  meta?: unknown
}

/** A medicine of a client. Doses are numbers in steps of 0.25. */
export interface MedicineRecord extends Record<MedicineSlot, number | null> {
  id: number | null
  client_id: number
  name: string | null
  strength: string
  /** Midnight UTC of the first and the last day. */
  started: number | null
  ended: number | null
  nextCheck: number | null
  optional: boolean | null
  separateInstructions: boolean | null
  dosageInstructions: string | null
  additionalInfo: string
  /** The register entry that the medicine was made from, and its version. */
  medicationId: number | null
  medicationVersionId: number | null
  files: FileRecord[]
  rate?: MedicineRate | null
  weeklyRules?: WeeklyRule | null
  interval?: number | null
  intervalType?: 'DAY' | 'WEEK' | 'MONTH' | 'YEAR' | null
  medicationForm?: { translations: Record<string, { value: string }> } | null
  ingredient?: IngredientRecord[] | null
}

export const medicationStatuses = ['ACTIVE', 'INACTIVE', 'ENTERED_IN_ERROR'] as const

/** An entry of the medicine register. */
export interface MedicationRecord {
  id: number | null
  /** Id of a dosage form. */
  form: number | null
  text: { div: string }
  strength: string
  ingredient: IngredientRecord[]
  meta: { versionId: number; lastUpdated: number; createdUser: number | null }
  status: (typeof medicationStatuses)[number]
}
