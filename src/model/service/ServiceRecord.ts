export const serviceElementUiTypes = [
  'CHECKBOX',
  'TEXTFIELD',
  'LIST',
  'NUMBER',
  'IMAGE',
  'EMAIL',
  'STATUS',
  'SIGNATURE',
  'MEDICINELIST',
] as const
export type ServiceElementUiType = (typeof serviceElementUiTypes)[number]

/** One input of a service. What the three values mean depends on the type. */
export interface ServiceElementRecord {
  id: number | null
  uiLabelFI: string | null
  uiLabelEN: string | null
  uiType: ServiceElementUiType
  /** NUMBER: lower bound. LIST: the options, joined by commas. */
  minValue: number | string | null
  /** NUMBER: upper bound. */
  maxValue: number | string | null
  /** LIST: properties of the list, joined by commas. */
  defaultValue: number | string | null
  unit: string | null
  decimalAmount: number
  elementPriority: number
  /** Removed from the service. It only shows where something was recorded for it. */
  removed?: boolean
}

export interface ServiceRecord {
  id: number | null
  category: string
  nameFI: string | null
  nameEN: string | null
  hasImage: boolean
  /** Deleted: it can no longer be chosen. */
  removed?: boolean
  serviceElements?: ServiceElementRecord[]
}

/** What was recorded for one element on one visit; how `value` is written depends on the element's type. */
export interface ServiceValueRecord {
  id: number | null
  visitId: number | null
  serviceElementId: number | null
  value: string | number | null
  timestamp: number | null
}

export type DoseSlot = 'MORNING' | 'AM' | 'PM' | 'EVENING' | 'NIGHT'

/** One entry of a MEDICINELIST value: a medicine given, or decided not to be given, in one dose slot. */
export interface ServiceValueMedicineRecord {
  medicineId: number | null
  name: string
  strength: string | null
  /** ISO 8601, UTC, with milliseconds and "Z". */
  timestamp: string | null
  administered: boolean | null
  medicineAdministrationErrorCodeId: number | null
  notes: string
  /** Null for a medicine without a dose slot. */
  type: DoseSlot | null
  /** The carer who made the mark, as noted by the back end. */
  nurseId?: number | null
  /** How much was given. The office may change the client's list later. */
  dose?: number
}
