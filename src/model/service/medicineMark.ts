import { compareCodes } from '../../common/compareTexts'
import { sameId } from '../../common/sameId'
import type { ServiceValueMedicineRecord } from './ServiceRecord'

/** What the value of a list of medicines says of each; null when it is no such list. An entry that can't be read costs no other. */
export function marksIn(value: unknown): ServiceValueMedicineRecord[] | null {
  if (typeof value !== 'string' || !value.trimStart().startsWith('[')) return null
  try {
    const list = JSON.parse(value) as (ServiceValueMedicineRecord | null)[]
    const isMark = (entry: object) => 'medicineId' in entry || 'name' in entry
    const marks = list.filter((entry) => entry !== null && typeof entry === 'object' && isMark(entry))
    return marks.length || !list.length ? marks : null
  } catch {
    return null
  }
}

/** The same as text. Whoever reads it relies on the order of character codes; only on screens do the marks follow the alphabet. */
export function marksText(marks: ServiceValueMedicineRecord[]) {
  const keyOf = ({ type, name }: ServiceValueMedicineRecord) => type || name
  return JSON.stringify(marks.toSorted((one, other) => compareCodes(keyOf(one), keyOf(other))))
}

/** What a carer gives at one time: a medicine, and its time of day. */
export const doseOf = ({ medicineId, type }: ServiceValueMedicineRecord) => `${medicineId}/${type ?? ''}`

export type MedicineMark = 'given' | 'notGiven' | null

type Recorded = Pick<
  ServiceValueMedicineRecord,
  'administered' | 'timestamp' | 'medicineAdministrationErrorCodeId'
>

interface Options {
  /** Without its time, or the reason why it wasn't given, a mark is one that its carer has taken back. */
  isWhole?: boolean
}

/** What a carer has recorded of a dose. Older records don't say `administered`: they are of doses that were given. */
export function getMark(record: Recorded | undefined, { isWhole = false }: Options = {}): MedicineMark {
  if (!record) return null
  const { administered, timestamp, medicineAdministrationErrorCodeId: reason } = record
  if (isWhole && (!timestamp || (administered === false && reason == null))) return null
  if (administered === false) return 'notGiven'
  return administered || timestamp ? 'given' : null
}

export type CarerId = number | string | null

/** Whether a carer has made a mark; one that the back end hasn't had yet is the own one. */
export const isMarkOf = ({ nurseId }: Pick<ServiceValueMedicineRecord, 'nurseId'>, carerId?: CarerId) =>
  nurseId == null || carerId == null || sameId(nurseId, carerId)
