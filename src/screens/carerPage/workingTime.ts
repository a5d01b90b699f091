import {
  atClock,
  fromCompanyClock,
  getDateFromModelDateString,
  getDayAfter,
  getModelDateString,
  getShortTimeString,
  onCompanyClock,
} from '../../common/dates'
import { combineFrequency, getDayOfWeekInBase7, separateFrequency } from '../../common/frequency'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'

/** A planned working time as people read it, in the organisation's time zone: "2026-03-05", "07:00". */
export interface WorkingTime {
  day: string
  start: string | null
  end: string | null
  repeats: boolean
  /** 1 = Monday to 7 = Sunday. */
  weekdays: number[]
  /** Repeats every so many weeks. */
  weeks: number
  /** The last day of the repetition. */
  until: string | null
}

const at = (day: string, time: string, daysLater = 0) =>
  fromCompanyClock(atClock(getDayAfter(getDateFromModelDateString(day)!, daysLater), time))

const midnight = (day: string, daysLater = 0) => at(day, '00:00', daysLater)

export const newWorkingTime = (day: string): WorkingTime => ({
  day,
  start: '08:00',
  end: '16:00',
  repeats: false,
  weekdays: [getDayOfWeekInBase7(getDateFromModelDateString(day)!)],
  weeks: 1,
  until: null,
})

const everyDay = [1, 2, 3, 4, 5, 6, 7]

export function readWorkingTime(slot: WorkSlotRecord): WorkingTime {
  const [start, end] = [slot.slotStartTime!, slot.slotEndTime!].map(onCompanyClock)
  const day = getModelDateString(start!)
  const { weekdays, weeks, days } = separateFrequency(slot.frequency) ?? {}
  const single = newWorkingTime(day)
  return {
    ...single,
    start: getShortTimeString(start!),
    end: getShortTimeString(end!),
    repeats: Boolean(slot.frequency),
    weekdays: weekdays ?? (days ? everyDay : single.weekdays),
    weeks: Number(weeks ?? 1),
    until: slot.seriesEndTime ? getModelDateString(onCompanyClock(slot.seriesEndTime - 1)) : null,
  }
}

/** What the back end gets. If the end is earlier in the day than the start, the working time ends on the next day. */
export function writeWorkingTime(time: WorkingTime, before?: WorkSlotRecord): Partial<WorkSlotRecord> {
  const { day, start, end, repeats, weekdays, weeks, until } = time
  const plan = { slotStartTime: at(day, start!), slotEndTime: at(day, end!, end! > start! ? 0 : 1) }
  if (!repeats) return { ...plan, frequency: null, seriesStartTime: null, seriesEndTime: null }
  // Keep counting every second week as before.
  const keepsTurn = before?.frequency && readWorkingTime(before).weeks === weeks
  const chosen = weekdays.toSorted((one, other) => one - other)
  return {
    ...plan,
    frequency: combineFrequency({ weekdays: chosen, weeks: weeks > 1 ? weeks : undefined }),
    // For null the back end counts from this day, in the organisation's time zone.
    seriesStartTime: keepsTurn ? before.seriesStartTime : null,
    seriesEndTime: until ? midnight(until, 1) : null,
  }
}

/** The moment by which the back end identifies a day. */
export const getMoment = ({ start }: WorkingTime, day: string) => at(day, start!)

/**
 * Returns only what was changed in a working time, because colleagues may have changed the rest meanwhile. A change
 * from a day on always has both start and end, as that day may have hours of its own.
 */
export function getChanges(before: WorkingTime, time: WorkingTime, slot: WorkSlotRecord, isAlone: boolean) {
  const old = writeWorkingTime(isAlone ? before : { ...before, day: time.day }, slot)
  const written = writeWorkingTime(time, slot)
  const changes = Object.fromEntries(
    Object.entries(written).filter(([name, value]) => old[name as keyof typeof old] !== value),
  ) as Partial<WorkSlotRecord>
  const { slotStartTime, slotEndTime } = written
  const isMoved = changes.slotStartTime !== undefined || changes.slotEndTime !== undefined
  const sent = { ...changes, ...(isMoved && !isAlone && { slotStartTime, slotEndTime }) }
  // Another back end might empty missing fields and so take the carer off.
  return isPropertyEnabled(EPropertyKnowsContract)
    ? sent
    : { ...slot, id: slot.rootId ?? slot.id, rootId: null, ...sent }
}

/** Whether a repetition includes any day before it ends. */
export function hasDay({ day, repeats, weekdays, until }: WorkingTime) {
  if (!repeats || !until) return true
  const first = getDateFromModelDateString(day)!
  return Array.from({ length: 7 }, (_, later) => getDayAfter(first, later)).some(
    (date) => weekdays.includes(getDayOfWeekInBase7(date)) && getModelDateString(date) <= until,
  )
}

export const isComplete = (time: WorkingTime) =>
  Boolean(
    time.start &&
    time.end &&
    time.start !== time.end &&
    (!time.repeats || time.weekdays.length) &&
    hasDay(time),
  )

type Planned = Pick<WorkSlotRecord, 'slotStartTime' | 'slotEndTime'>

export const isOverAnother = (slot: Planned, slots: readonly Planned[]) =>
  slots.some(
    (other) =>
      other !== slot && other.slotStartTime! < slot.slotEndTime! && other.slotEndTime! > slot.slotStartTime!,
  )
