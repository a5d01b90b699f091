import type { MedicineRecord, MedicineSlot } from './MedicineRecord'

/** "other" is for doses given outside the planned times. */
export type AdministrationSlot = MedicineSlot | 'other'

export type AdministrationError =
  'MEDICINE_NOT_ADMINISTERED' | 'MEDICINE_SHOULD_HAVE_GIVEN' | 'MEDICINE_GIVEN_TOO_MANY_TIMES'

/** What a carer recorded for one dose. */
export interface AdministrationDetail {
  nurseId: number | null
  /** ISO 8601. */
  timestamp: string
  /** The reason why the dose was not given. Null if it was given. */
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

/** Whether a reason was recorded for not giving a dose. */
export const isRefusal = (detail: AdministrationDetail) => detail.medicineAdministrationErrorCodeId != null

/** How a medicine was to be taken. A dose is 0 if there is none. */
export interface Prescription
  extends
    Record<MedicineSlot, number>,
    Pick<MedicineRecord, 'rate' | 'weeklyRules' | 'interval' | 'intervalType'> {
  dosageInstructions: string
  additionalInfo: string
  optional: boolean
  separateInstructions?: boolean
}

/** A medicine in the administration record of a month, with its prescription at the end of the month. */
export interface AdministeredMedicine extends Prescription {
  medication: { name: string; strength: string }
  doseType: string
  /** The prescriptions earlier in the month, each with its last day in the same format as `date`. */
  former?: (Prescription & { until: string })[]
  /** One for each day of the month. */
  givens: GivenDay[]
}
