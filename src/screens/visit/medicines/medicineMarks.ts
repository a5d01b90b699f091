import { runInAction } from 'mobx'
import { now } from '../../../common/clock'
import { TIME_HOUR, TIME_MINUTE } from '../../../common/constants'
import { compareDays, getDateStart, getDayAfter, getDayFromUTC, type Instant } from '../../../common/dates'
import { sameId } from '../../../common/sameId'
import type { MedicineRecord, MedicineSlot } from '../../../model/medicine/MedicineRecord'
import type { DoseSlot, ServiceValueMedicineRecord } from '../../../model/service/ServiceRecord'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import { EVisitStatusStarted } from '../../../model/visit/constants'
import type { Visit } from '../../../model/visit/Visit'
import { dosesOf, groupBySlot, type Dose } from '../../../ui/medicine'
import { getServiceValue } from '../serviceValues'

/** One line of the list: a dose that is due, or one that was recorded and has left the client's list since. */
export interface ListedDose extends Dose {
  record?: ServiceValueMedicineRecord
  isOffList?: boolean
}

type Mark = 'given' | 'notGiven' | null

const typeOf = (slot: MedicineSlot | null) => (slot?.toUpperCase() ?? null) as DoseSlot | null
const slotOf = (type: DoseSlot | null) => (type?.toLowerCase() ?? null) as MedicineSlot | null

/** Older records don't say `administered`: they are of medicines that were given. */
export function getMark(record: ServiceValueMedicineRecord | undefined): Mark {
  if (!record?.timestamp) return null
  if (record.administered !== false) return 'given'
  return record.medicineAdministrationErrorCodeId == null ? null : 'notGiven'
}

/** Whether a medicine is taken on the days of a visit. Its first and its last day count whole. */
export function medicineIsActive(
  { started, ended }: Pick<MedicineRecord, 'started' | 'ended'>,
  visit: { start: number; end: number },
) {
  if (ended && visit.start >= getDayAfter(getDayFromUTC(ended), 1).getTime()) return false
  return !started || visit.end >= getDayFromUTC(started).getTime()
}

const findRecord = (records: readonly ServiceValueMedicineRecord[], { medicine, slot }: Dose) =>
  records.find((record) => sameId(record.medicineId, medicine.id) && (record.type ?? null) === typeOf(slot))

/** What stands on the list of a visit. No mark is left out, whatever the office has changed since. */
export function listDoses(
  medicines: readonly MedicineRecord[],
  records: readonly ServiceValueMedicineRecord[],
  visit: { start: number; end: number },
): ListedDose[] {
  const due: ListedDose[] = dosesOf(medicines.filter((medicine) => medicineIsActive(medicine, visit))).map(
    (dose) => ({ ...dose, record: findRecord(records, dose) }),
  )
  const shown = new Set(due.map(({ record }) => record))
  const others = records.filter((record) => getMark(record) && !shown.has(record))
  return groupBySlot([...due, ...others.map(offList)]).flatMap(({ doses }) => doses)
}

const offList = (record: ServiceValueMedicineRecord): ListedDose => ({
  medicine: { id: record.medicineId, name: record.name, strength: record.strength } as MedicineRecord,
  slot: slotOf(record.type ?? null),
  record,
  isOffList: true,
})

/** The moment of a typed clock time: the one that lies nearest to the visit's planned start. */
export function getActualTimeStamp(timeOfDay: number, plannedStart: Instant): number {
  const start = Number(plannedStart)
  const onDay = (days: number) => {
    const date = getDayAfter(getDateStart(start), days)
    // By the clock on the wall, also when the clocks change that night.
    date.setHours(0, timeOfDay / TIME_MINUTE)
    return date.getTime()
  }
  const time = onDay(0)
  if (time < start - 12 * TIME_HOUR) return onDay(1)
  return time > start + 12 * TIME_HOUR ? onDay(-1) : time
}

/** What a carer records about the medicines of a visit. Each change is in the visit, whole, when it returns. */
export class MedicineMarks {
  readonly #visit: Visit
  readonly #elementId: number
  readonly #earlier: ServiceValueMedicineRecord[]

  constructor(visit: Visit, elementId: number) {
    this.#visit = visit
    this.#elementId = elementId
    this.#earlier = visit.getServiceValuesForElementId(elementId)[0]?.getGivenMedicines().toJSON() ?? []
  }

  setGiven(dose: Dose) {
    const timestamp = this.#getTimeOfNewMark(dose)
    this.#change(dose, (value, medicine) => {
      value.removeGivenMedicine(medicine.medicineId!, medicine.type)
      value.setGivenMedicine({ ...medicine, timestamp, administered: true })
    })
  }

  setNotGiven(dose: Dose, medicineAdministrationErrorCodeId: number, notes: string) {
    const timestamp = this.#getTimeOfNewMark(dose)
    const reason = { medicineAdministrationErrorCodeId, notes }
    this.#change(dose, (value, medicine) => {
      value.removeGivenMedicine(medicine.medicineId!, medicine.type)
      value.setNotGivenMedicine({ ...medicine, ...reason, timestamp, administered: false })
    })
  }

  /** Corrects the time; the rest of the record stays. */
  setTime(dose: ListedDose, time: number) {
    this.#change(dose, (value, medicine) => {
      const timestamp = isoTime(time)
      if (getMark(dose.record) === 'notGiven') value.setNotGivenMedicine({ ...dose.record!, timestamp })
      else value.setGivenMedicine({ ...medicine, timestamp, administered: true })
    })
  }

  remove(dose: Dose) {
    this.#change(dose, (value, { medicineId, type }) => value.removeGivenMedicine(medicineId!, type))
  }

  /** Who corrects a mark of earlier doesn't mean the present time; nor does one who documents another day's visit. */
  #getTimeOfNewMark(dose: Dose): string {
    const earlier = findRecord(this.#earlier, dose)?.timestamp
    const isRunning = this.#visit.get('status') === EVisitStatusStarted
    // While the visit runs, a dose that was refused and is taken after all has the time at which it was taken.
    if (earlier && !isRunning) return earlier
    const start = this.#visit.getPlannedStartTime()
    const isToday = [start, this.#visit.getPlannedEndTime()].some(
      (time) => time !== null && compareDays(time, now()),
    )
    // A late visit of the evening may run past midnight; one that was never ended may be documented days later.
    const isThere = isRunning && now() - (this.#visit.get('actualStartTime') ?? 0) < 12 * TIME_HOUR
    return isoTime(isToday || isThere || start === null ? now() : start)
  }

  #change(
    { medicine: { id, name, strength }, slot }: Dose,
    change: (
      value: ServiceValue,
      medicine: Pick<ServiceValueMedicineRecord, 'medicineId' | 'name' | 'strength' | 'type'>,
    ) => void,
  ) {
    runInAction(() => {
      const value = getServiceValue(this.#visit, this.#elementId)
      change(value, { medicineId: id, name: name ?? '', strength, type: typeOf(slot) })
      this.#visit.updateElements()
    })
  }
}

const isoTime = (time: number) => new Date(time).toISOString()
