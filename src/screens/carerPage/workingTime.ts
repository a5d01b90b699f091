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

/** A planned working time as people say it, by the company's clock. Days are written "2026-03-05", times "07:00". */
export interface WorkingTime {
  day: string
  start: string | null
  end: string | null
  repeats: boolean
  /** 1 = Monday to 7 = Sunday. */
  weekdays: number[]
  /** Every so many weeks. */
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

/** What the back end is sent. A working time that ends by the clock before its start ends on the next day. */
export function writeWorkingTime(time: WorkingTime, before?: WorkSlotRecord): Partial<WorkSlotRecord> {
  const { day, start, end, repeats, weekdays, weeks, until } = time
  const plan = { slotStartTime: at(day, start!), slotEndTime: at(day, end!, end! > start! ? 0 : 1) }
  if (!repeats) return { ...plan, frequency: null, seriesStartTime: null, seriesEndTime: null }
  // The turn of every second week goes on as it was.
  const keepsTurn = before?.frequency && readWorkingTime(before).weeks === weeks
  const chosen = weekdays.toSorted((one, other) => one - other)
  return {
    ...plan,
    frequency: combineFrequency({ weekdays: chosen, weeks: weeks > 1 ? weeks : undefined }),
    // Else the back end counts from this day, by the organisation's clock.
    seriesStartTime: keepsTurn ? before.seriesStartTime : null,
    seriesEndTime: until ? midnight(until, 1) : null,
  }
}

/** Names a day to the back end. */
export const getMoment = ({ start }: WorkingTime, day: string) => at(day, start!)

/**
 * What was changed of a working time, and nothing else: colleagues may have changed the rest meanwhile. From a day on the hours
 * go out together, as this day may have hours of its own.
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
  // A back end that doesn't say that it keeps what is missing might take the carer off.
  return isPropertyEnabled(EPropertyKnowsContract)
    ? sent
    : { ...slot, id: slot.rootId ?? slot.id, rootId: null, ...sent }
}

/** Whether a repetition has a day at all before it ends. */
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
