import { runInAction } from 'mobx'
import { now } from '../../../common/clock'
import { TIME_HOUR } from '../../../common/constants'
import { compareDays, getClockTimeOn, getDayAsUTC, type Instant } from '../../../common/dates'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyKnowsContract } from '../../../common/propertyNames'
import { sameId } from '../../../common/sameId'
import { dayOfDose } from '../../../model/medicine/dayOfDose'
import { isInUse } from '../../../model/medicine/isInUse'
import type { MedicineRecord, MedicineSlot } from '../../../model/medicine/MedicineRecord'
import { getMark, isMarkOf, type CarerId, type MedicineMark } from '../../../model/service/medicineMark'
import type { DoseSlot, ServiceValueMedicineRecord } from '../../../model/service/ServiceRecord'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import { EVisitStatusStarted } from '../../../model/visit/constants'
import type { Visit } from '../../../model/visit/Visit'
import { dosesOf, groupBySlot, type Dose } from '../../../ui/medicine'
import { getServiceValue } from '../serviceValues'

/** One line of the list: a dose that is due, or another one that was recorded. */
export interface ListedDose extends Dose {
  record?: ServiceValueMedicineRecord
  mark: MedicineMark
  /** Whether it is no longer on the client's list. */
  isOffList?: boolean
  /** Whether another carer has recorded it on this visit: only that carer can take it back. */
  isColleagues?: boolean
}

const typeOf = (slot: MedicineSlot | null) => (slot?.toUpperCase() ?? null) as DoseSlot | null
const slotOf = (type: DoseSlot | null) => (type?.toLowerCase() ?? null) as MedicineSlot | null

const isOfDose = (record: ServiceValueMedicineRecord, { medicine, slot }: Dose) =>
  sameId(record.medicineId, medicine.id) && (record.type ?? null) === typeOf(slot)
function marked(record?: ServiceValueMedicineRecord) {
  const mark = getMark(record, { isWhole: true })
  // A refused dose may be taken later, in the amount that the office wants by then.
  return { record, mark, ...(mark === 'given' && record?.dose && { count: record.dose }) }
}

interface VisitOfList {
  start: number
  end: number
  carerId?: CarerId
}

/** The medicine list of a visit. It includes every mark, whatever the office has changed since. */
export function listDoses(
  medicines: readonly MedicineRecord[],
  records: readonly ServiceValueMedicineRecord[],
  { start, end, carerId }: VisitOfList,
): ListedDose[] {
  const dayOf = (slot: MedicineSlot) => dayOfDose(slot, start, end)
  // In a night when one prescription follows another, each dose belongs to only one of them.
  const isListed = ({ medicine, slot }: Dose) =>
    slot ? isInUse(medicine, dayOf(slot)) : isInUse(medicine, getDayAsUTC(start), getDayAsUTC(end))
  const own = records.filter((record) => isMarkOf(record, carerId))
  const due = dosesOf(medicines, dayOf)
    .filter(isListed)
    .map((dose) => ({ ...dose, ...marked(own.find((record) => isOfDose(record, dose))) }))
  const shown = new Set(due.map(({ record }) => record))
  const others = records
    .filter((record) => !shown.has(record))
    .map((record): ListedDose => {
      const known = due.find((dose) => isOfDose(record, dose))
      return { ...(known ?? offList(record)), ...marked(record), isColleagues: !own.includes(record) }
    })
    .filter(({ mark }) => mark)
  // A regular dose that a colleague has given isn't given again.
  const isDone = (dose: ListedDose) =>
    !dose.mark &&
    dose.slot !== null &&
    !dose.medicine.optional &&
    others.some(({ mark, record }) => mark === 'given' && isOfDose(record!, dose))
  return groupBySlot([...due.filter((dose) => !isDone(dose)), ...others]).flatMap(({ doses }) => doses)
}

const offList = (record: ServiceValueMedicineRecord) => ({
  medicine: { id: record.medicineId, name: record.name, strength: record.strength } as MedicineRecord,
  slot: slotOf(record.type ?? null),
  isOffList: true,
})

/** The moment that a typed clock time means: the one nearest to the visit's planned start, or within a long visit. */
export function getActualTimeStamp(
  timeOfDay: number,
  plannedStart: Instant,
  plannedEnd = plannedStart,
): number {
  const [start, end] = [Number(plannedStart), Number(plannedEnd)]
  // By the clock on the wall, even if the clocks change that night.
  const onDay = (days: number) => getClockTimeOn(start, timeOfDay, days)
  const awayFrom = (time: number) => Math.max(start - time, time - end, 0)
  const [time, dayBefore, dayAfter] = [onDay(0), onDay(-1), onDay(1)]
  const isSooner = dayAfter <= now() && awayFrom(dayAfter) < awayFrom(time)
  if (isSooner || time < start - 12 * TIME_HOUR) return dayAfter
  return awayFrom(dayBefore) < awayFrom(time) ? dayBefore : time
}

/** Records what a carer does with the medicines of a visit. When a method returns, its whole change is in the visit. */
export class MedicineMarks {
  readonly #visit: Visit
  readonly #elementId: number
  readonly #earlier: ServiceValueMedicineRecord[]

  constructor(visit: Visit, elementId: number) {
    this.#visit = visit
    this.#elementId = elementId
    const earlier = visit.getServiceValuesForElementId(elementId)[0]?.getGivenMedicines().toJSON() ?? []
    this.#earlier = earlier.filter((record) => isMarkOf(record, this.#carerId))
  }

  /** The carer whose copy of the visit this is. */
  get #carerId() {
    return this.#visit.get('nurse_id')
  }

  setGiven(dose: Dose) {
    const timestamp = this.#getTimeOfNewMark(dose)
    const count = this.#getCorrected(dose)?.dose ?? dose.count
    const amount = count && isPropertyEnabled(EPropertyKnowsContract) ? { dose: count } : {}
    this.#change(dose, (value, medicine) => {
      value.removeGivenMedicine(medicine.medicineId!, medicine.type, this.#carerId)
      value.setGivenMedicine({ ...medicine, ...amount, timestamp, administered: true }, this.#carerId)
    })
  }

  setNotGiven(dose: Dose, medicineAdministrationErrorCodeId: number, notes: string) {
    const timestamp = this.#getTimeOfNewMark(dose)
    const reason = { medicineAdministrationErrorCodeId, notes }
    this.#change(dose, (value, medicine) => {
      value.removeGivenMedicine(medicine.medicineId!, medicine.type, this.#carerId)
      value.setNotGivenMedicine({ ...medicine, ...reason, timestamp, administered: false }, this.#carerId)
    })
  }

  /** Corrects the time; the rest of the record stays. */
  setTime(dose: ListedDose, time: number) {
    this.#change(dose, (value, medicine) => {
      const timestamp = isoTime(time)
      if (dose.mark === 'notGiven') value.setNotGivenMedicine({ ...dose.record!, timestamp }, this.#carerId)
      else value.setGivenMedicine({ ...medicine, timestamp, administered: true }, this.#carerId)
    })
  }

  remove(dose: Dose) {
    this.#change(dose, (value, { medicineId, type }) =>
      value.removeGivenMedicine(medicineId!, type, this.#carerId),
    )
  }

  get #isRunning() {
    return this.#visit.get('status') === EVisitStatusStarted
  }

  /**
   * The earlier mark that a new one corrects. There is none while the visit is under way: a refused dose is then taken after all.
   */
  #getCorrected(dose: Dose) {
    return this.#isRunning ? undefined : this.#earlier.find((record) => isOfDose(record, dose))
  }

  /**
   * The time of a new mark. It isn't the current time when the carer corrects an earlier mark, or documents a visit of another
   * day.
   */
  #getTimeOfNewMark(dose: Dose): string {
    const earlier = this.#getCorrected(dose)?.timestamp
    if (earlier) return earlier
    const start = this.#visit.getPlannedStartTime()
    const end = this.#visit.getPlannedEndTime() ?? start
    // A late evening visit may run past midnight. One that was never ended may be documented days later.
    const isThere = this.#isRunning && now() - (this.#visit.get('actualStartTime') ?? 0) < 12 * TIME_HOUR
    if (isThere || start === null || end === null || (start <= now() && now() <= end)) return isoTime(now())
    const { slot } = dose
    const day = slot && dayOfDose(slot, start, end)
    // When last night is documented in the morning, its night dose isn't that of the coming night.
    const isToday = slot
      ? dayOfDose(slot, now()) === day
      : [start, end].some((time) => compareDays(time, now()))
    if (isToday) return isoTime(now())
    return isoTime(day && day > getDayAsUTC(start) ? end : start)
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
