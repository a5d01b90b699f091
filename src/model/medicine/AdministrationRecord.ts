import type { MedicineSlot } from './MedicineRecord'

/** "other" is for what is given beside the planned times. */
export type AdministrationSlot = MedicineSlot | 'other'

export type AdministrationError =
  'MEDICINE_NOT_ADMINISTERED' | 'MEDICINE_SHOULD_HAVE_GIVEN' | 'MEDICINE_GIVEN_TOO_MANY_TIMES'

/** What a carer recorded of one dose. */
export interface AdministrationDetail {
  nurseId: number | null
  /** ISO 8601. */
  timestamp: string
  /** Why it was not given; null for a dose given. */
  medicineAdministrationErrorCodeId: number | null
  notes: string | null
}

export interface SlotEntry {
  /** How often it was given. */
  count: number
  /** Whether the medicine was in use that day. */
  active: boolean
  errors: AdministrationError[]
  details: AdministrationDetail[]
}

export interface GivenDay extends Record<AdministrationSlot, SlotEntry> {
  /** ISO 8601: midnight of the day. */
  date: string
}

/** A medicine in the administration record of a month, with the doses planned for it. */
export interface AdministeredMedicine extends Record<MedicineSlot, number> {
  medication: { name: string; strength: string }
  doseType: string
  dosageInstructions: string
  additionalInfo: string
  optional: boolean
  /** One for each day of the month. */
  givens: GivenDay[]
}
