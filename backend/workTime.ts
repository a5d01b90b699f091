import { now } from '../src/common/clock'
import { TIME_DAY } from '../src/common/constants'
import type { WorkShiftRecord } from '../src/model/work/WorkRecord'
import type { Organisation } from './organisation'
import { PlanTable } from './planTable'
import type { Store, Table } from './store'
import { endedBefore, occurrencesOf, type Slot, type StoredSlot } from './workSeries'
import { dayOf, startOfDay } from './zone'

/** Far longer than any night shift. */
export const twoDays = 2 * TIME_DAY

/** `recurrenceInfo` names the working time that the shift belongs to. */
export type Shift = WorkShiftRecord & {
  /** The signed-in person who sent it for the carer. */
  senderId?: number
  recurrenceInfo: { recurrenceId: number; origSlotStart: number }
  revisionTimestamp: number
}
type StoredShift = Shift & { id: number }

const isFor = ({ recurrenceInfo }: Shift, { id, rootId }: Slot) =>
  recurrenceInfo.recurrenceId === (rootId ?? id)

/** Whether a report and another time overlap by more than half of the longer one. */
function isMostly({ plannedStartTime, plannedEndTime }: Shift, start: number, end: number) {
  const shared = Math.min(end, plannedEndTime!) - Math.max(start, plannedStartTime!)
  return shared > Math.max(end - start, plannedEndTime! - plannedStartTime!) / 2
}

/** The planned working times of carers and the shifts that they report, for every resource. */
export class WorkTime {
  readonly slots: PlanTable<StoredSlot>
  readonly shifts: Table<StoredShift>
  readonly #organisation: Organisation

  constructor(store: Store, organisation: Organisation) {
    this.#organisation = organisation
    this.slots = new PlanTable<StoredSlot>(store, 'work_slots', (slot) => slot.slotStartTime, {
      nurseId: (slot) => slot.nurseId,
      repeats: (slot) => (slot.frequency ? 1 : 0),
      startsAt: (slot) => slot.slotStartTime,
      endsAt: (slot) => slot.slotEndTime,
      until: (slot) => slot.seriesEndTime,
    })
    this.shifts = store.table<StoredShift>('work_shifts', {
      nurseId: (shift) => shift.nurseId,
      slot: (shift) => shift.recurrenceInfo.recurrenceId,
      slotStart: (shift) => shift.recurrenceInfo.origSlotStart,
      startsAt: (shift) => shift.plannedStartTime,
      endsAt: (shift) => shift.plannedEndTime,
    })
  }

  /** The planned working times that touch a range, of all carers or one. Repeating ones are listed once for each day. */
  slotsBetween(start: number, end: number, carerId: number | null = null): Slot[] {
    const isAsked = '(? is null or nurseId = ?)'
    const single = this.slots.where(
      `repeats = 0 and startsAt < ? and endsAt > ? and ${isAsked}`,
      end,
      start,
      carerId,
      carerId,
    )
    const recurring = this.slots
      .where(
        `repeats = 1 and startsAt < ? and (until is null or until > ?) and ${isAsked}`,
        end,
        start - twoDays,
        carerId,
        carerId,
      )
      .flatMap((slot) => occurrencesOf(slot, start - twoDays, end, this.#organisation.zone))
      .filter((slot) => slot.slotEndTime > start)
    return [...single, ...recurring]
  }

  /**
   * The planned working times that aren't reported. A report covers everything planned for its carer and time, even if
   * the office has changed the plan since the phone read it. Only a shift that extends beyond another one needs its own
   * report, while both are still planned.
   */
  notReportedBetween(start: number, end: number, carerId: number | null = null): Slot[] {
    const reports = new Map<number | null, Shift[]>()
    for (const report of this.shifts.where('startsAt < ? and endsAt > ?', end + twoDays, start - twoDays))
      reports.set(report.nurseId, [...(reports.get(report.nurseId) ?? []), report])
    const isReported = (slot: Slot) => {
      const { slotStartTime, slotEndTime } = slot
      return reports.get(slot.nurseId)?.some((report) => {
        const { plannedStartTime, plannedEndTime } = report
        if (plannedStartTime! >= slotEndTime || plannedEndTime! <= slotStartTime) return false
        const isWithin = plannedStartTime! <= slotStartTime && plannedEndTime! >= slotEndTime
        const isOwn = isFor(report, slot) && this.#isSameShift(report, slotStartTime, slotEndTime)
        return isWithin || isOwn || !this.#isStillPlanned(report)
      })
    }
    return this.slotsBetween(start, end, carerId).filter((slot) => !isReported(slot))
  }

  #isStillPlanned = (report: Shift) =>
    this.slotsBetween(report.plannedStartTime!, report.plannedEndTime!, report.nurseId).some((slot) =>
      isFor(report, slot),
    )

  /**
   * The report that a carer has already made of a shift that the phone sends: by an earlier or later plan of its working
   * time, or for another one that the office deleted and entered again, or entered twice, while the phone had both.
   */
  reportOf(sent: {
    nurseId: number
    recurrenceId: number | null
    plannedStartTime: number | null
    plannedEndTime: number | null
  }): StoredShift | undefined {
    const { nurseId, recurrenceId, plannedStartTime: start, plannedEndTime: end } = sent
    if (start === null || end === null) return undefined
    const reports = this.shifts.where('nurseId = ? and startsAt < ? and endsAt > ?', nurseId, end, start)
    const own = reports.find(
      (report) =>
        report.recurrenceInfo.recurrenceId === recurrenceId && this.#isSameShift(report, start, end),
    )
    if (own || !reports.length) return own
    const isAskedFor = this.notReportedBetween(start, end, nurseId).some(
      ({ id, rootId }) => (rootId ?? id) === recurrenceId,
    )
    return isAskedFor ? undefined : reports.find((report) => isMostly(report, start, end))
  }

  /** A working time has one shift a day. A shift that was moved may reach into the next day's shift, which has its own hours. */
  #isSameShift(report: Shift, start: number, end: number) {
    const { zone } = this.#organisation
    return dayOf(report.plannedStartTime!, zone) === dayOf(start, zone) || isMostly(report, start, end)
  }

  /** A carer's shifts of a day, reported or not, as the phone picks them from its cache. */
  shiftsOf(carerId: number, start: number, end: number): Shift[] {
    const isOfDay = ({ plannedStartTime: from, plannedEndTime: to }: WorkShiftRecord) =>
      (from! >= start && from! < end) || (to! > start && to! <= end)
    const reported = this.shifts.where('nurseId = ? and startsAt < ? and endsAt > ?', carerId, end, start)
    const planned = this.notReportedBetween(start, end, carerId).map(shiftOf)
    return [...reported, ...planned]
      .filter(isOfDay)
      .toSorted((one, other) => one.plannedStartTime! - other.plannedStartTime!)
  }

  /** Ends the working times of a carer who has left. Shifts that have begun stay, and may still be reported. */
  endFor(carerId: number, revisionUserId: number | null) {
    const revisionTimestamp = now()
    const { zone } = this.#organisation
    const today = dayOf(revisionTimestamp, zone)
    for (const slot of this.slots.where('nurseId = ?', carerId)) {
      let left: StoredSlot | null = slot
      if (slot.frequency) {
        const begun = occurrencesOf(slot, startOfDay(today, zone), revisionTimestamp, zone)
        left = endedBefore(slot, begun.length ? today + 1 : today, zone)
      } else if (slot.slotStartTime > revisionTimestamp) left = null
      if (!left) this.slots.delete(slot.id)
      else if (left.seriesEndTime !== slot.seriesEndTime)
        this.slots.update({ ...left, revisionTimestamp, revisionUserId })
    }
  }

  reportedShift = (nurseId: number, slotId: number | null, slotStart: number | null) =>
    this.shifts.where('nurseId = ? and slot = ? and slotStart = ?', nurseId, slotId, slotStart)[0]

  /** The planned working time that a shift belongs to. */
  slotNamed(slotId: number | null, slotStart: number): Slot | undefined {
    const slot = this.slots.get(slotId)
    if (!slot?.frequency) return slot
    return occurrencesOf(slot, slotStart, slotStart + 1, this.#organisation.zone)[0]
  }
}

/** The shift of a planned working time that has not been reported. */
export const shiftOf = ({
  id,
  rootId,
  nurseId,
  slotStartTime,
  slotEndTime,
  revisionTimestamp,
}: Omit<Slot, 'frequency' | 'seriesStartTime' | 'seriesEndTime' | 'revisionUserId'>): Shift => ({
  id: null,
  nurseId,
  plannedStartTime: slotStartTime,
  plannedEndTime: slotEndTime,
  actualStartTime: null,
  actualEndTime: null,
  status: 'NOT_STARTED',
  notes: null,
  travelReport: { distance: 0, additionalPassengers: 0, travelTime: 0 },
  recurrenceInfo: { recurrenceId: (rootId ?? id)!, origSlotStart: slotStartTime },
  revisionTimestamp: revisionTimestamp ?? 0,
})
