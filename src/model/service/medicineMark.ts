import { compareCodes } from '../../common/compareTexts'
import { sameId } from '../../common/sameId'
import type { ServiceValueMedicineRecord } from './ServiceRecord'

/** The marks in a value that is a list of medicines. Null if it isn't one. Entries that can't be read are skipped. */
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

/** The marks as text, in the order of character codes that its readers rely on. Only screens sort them alphabetically. */
export function marksText(marks: ServiceValueMedicineRecord[]) {
  const keyOf = ({ type, name }: ServiceValueMedicineRecord) => type || name
  return JSON.stringify(marks.toSorted((one, other) => compareCodes(keyOf(one), keyOf(other))))
}

/** Identifies a dose: a medicine and its time of day. */
export const doseOf = ({ medicineId, type }: ServiceValueMedicineRecord) => `${medicineId}/${type ?? ''}`

export type MedicineMark = 'given' | 'notGiven' | null

type Recorded = Pick<
  ServiceValueMedicineRecord,
  'administered' | 'timestamp' | 'medicineAdministrationErrorCodeId'
>

interface Options {
  /** A mark without its time, or without the reason for not giving the dose, counts as taken back by its carer. */
  isWhole?: boolean
}

/** What a carer has recorded for a dose. Older records without `administered` are of doses that were given. */
export function getMark(record: Recorded | undefined, { isWhole = false }: Options = {}): MedicineMark {
  if (!record) return null
  const { administered, timestamp, medicineAdministrationErrorCodeId: reason } = record
  if (isWhole && (!timestamp || (administered === false && reason == null))) return null
  if (administered === false) return 'notGiven'
  return administered || timestamp ? 'given' : null
}

export type CarerId = number | string | null

/** Whether a carer made a mark. A mark that hasn't reached the back end yet is the carer's own. */
export const isMarkOf = ({ nurseId }: Pick<ServiceValueMedicineRecord, 'nurseId'>, carerId?: CarerId) =>
  nurseId == null || carerId == null || sameId(nurseId, carerId)
