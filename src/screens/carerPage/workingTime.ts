import {
  atClock,
  getDateFromModelDateString,
  getDayAfter,
  getModelDateString,
  getShortTimeString,
} from '../../common/dates'
import { combineFrequency, getDayOfWeekInBase7, separateFrequency } from '../../common/frequency'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'

/** A planned working time as people say it. Days are written "2026-03-05", times "07:00". */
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
  atClock(getDayAfter(getDateFromModelDateString(day)!, daysLater), time)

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
  const day = getModelDateString(slot.slotStartTime!)
  const { weekdays, weeks, days } = separateFrequency(slot.frequency) ?? {}
  const single = newWorkingTime(day)
  return {
    ...single,
    start: getShortTimeString(slot.slotStartTime!),
    end: getShortTimeString(slot.slotEndTime!),
    repeats: Boolean(slot.frequency),
    weekdays: weekdays ?? (days ? everyDay : single.weekdays),
    weeks: Number(weeks ?? 1),
    until: slot.seriesEndTime ? getModelDateString(getDayAfter(slot.seriesEndTime, -1)) : null,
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
    seriesStartTime: keepsTurn ? before.seriesStartTime : midnight(day),
    seriesEndTime: until ? midnight(until, 1) : null,
  }
}

/** Why it can't be saved so. */
export const isComplete = ({ day, start, end, repeats, weekdays, until }: WorkingTime) =>
  Boolean(start && end && start !== end && (!repeats || (weekdays.length && (!until || until >= day))))
