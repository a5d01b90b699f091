import { TIME_MINUTE } from '../../../common/constants'
import { atClock, compareDays, getDateString, getDayAfter, getShortTimeString } from '../../../common/dates'
import { areTwoNights } from '../../../common/sameNight'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { getDayIndex, getEndFrom } from '../calendar/calendarTime'

/** When a visit takes place: the window in which it may, how many minutes it lasts, and when its carer is to come. */
export interface VisitTimes {
  slotStartTime: number
  slotEndTime: number
  duration: number
  /** Null without a carer. */
  plannedStartTime: number | null
  plannedEndTime: number | null
}

type Planned = Pick<VisitRecord, 'plannedStartTime' | 'plannedEndTime' | 'recurrenceInfo'>

export function timesOf({ plannedStartTime, plannedEndTime, recurrenceInfo: info }: Planned): VisitTimes {
  const { recurrence } = info
  const start = info.slotStartTime ?? recurrence.slotStartTime ?? plannedStartTime ?? 0
  const isPlanned = plannedStartTime !== null && plannedEndTime !== null
  const duration = isPlanned
    ? (plannedEndTime - plannedStartTime) / TIME_MINUTE
    : (info.duration ?? recurrence.duration ?? 0)
  const slotEndTime = info.slotEndTime ?? recurrence.slotEndTime ?? start + duration * TIME_MINUTE
  return { slotStartTime: start, slotEndTime, duration, plannedStartTime, plannedEndTime }
}

const after = (start: number, minutes: number) => start + minutes * TIME_MINUTE
const endOf = ({ slotStartTime, duration }: VisitTimes) => after(slotStartTime, duration)

/** How many minutes late the visit may start. */
export const flexibleMinutes = (times: VisitTimes) =>
  Math.round((times.slotEndTime - endOf(times)) / TIME_MINUTE)

const isInWindow = ({ slotStartTime, slotEndTime, plannedStartTime, plannedEndTime }: VisitTimes) =>
  plannedStartTime === null || (plannedStartTime >= slotStartTime && plannedEndTime! <= slotEndTime)

/** The window with another start. If the carer's time is no longer within it, that time moves by the same amount. */
function movedTo(times: VisitTimes, slotStartTime: number): VisitTimes {
  const { duration, plannedStartTime } = times
  const slotEndTime = after(slotStartTime, duration + flexibleMinutes(times))
  const moved = { ...times, slotStartTime, slotEndTime }
  if (isInWindow(moved)) return moved
  return plannedAt(moved, slotStartTime + plannedStartTime! - times.slotStartTime)
}

const plannedAt = (times: VisitTimes, start: number): VisitTimes => ({
  ...times,
  plannedStartTime: start,
  plannedEndTime: after(start, times.duration),
})

export const withStart = (times: VisitTimes, time: string) =>
  movedTo(times, atClock(times.slotStartTime, time))

/** An end before the start is on the next day. */
export function withEnd(times: VisitTimes, time: string): VisitTimes {
  const { slotStartTime, plannedStartTime } = times
  const sameDay = atClock(slotStartTime, time)
  const end = sameDay < slotStartTime ? atClock(getDayAfter(slotStartTime, 1).getTime(), time) : sameDay
  const next = {
    ...times,
    duration: (end - slotStartTime) / TIME_MINUTE,
    slotEndTime: after(end, flexibleMinutes(times)),
  }
  return plannedStartTime === null ? next : plannedAt(next, plannedStartTime)
}

/** A carer who would come later than the window allows comes at the latest possible time. */
export function withFlexibleStart(times: VisitTimes, minutes: number): VisitTimes {
  const next = { ...times, slotEndTime: after(endOf(times), minutes) }
  const latest = after(times.slotStartTime, minutes)
  return (times.plannedStartTime ?? 0) > latest ? plannedAt(next, latest) : next
}

/** The same clock times on another day, even for a night in which the clocks change. */
export function withDay(times: VisitTimes, day: number): VisitTimes {
  const { slotStartTime, plannedStartTime } = times
  const days = getDayIndex(slotStartTime, day)
  const move = (time: number) => atClock(getDayAfter(time, days), getShortTimeString(time))
  const start = move(slotStartTime)
  const end = getEndFrom(start, { start: slotStartTime, end: endOf(times) })
  const duration = (end - start) / TIME_MINUTE
  const slotEndTime = after(start, duration + flexibleMinutes(times))
  const moved = { ...times, slotStartTime: start, slotEndTime, duration }
  return plannedStartTime === null ? moved : plannedAt(moved, move(plannedStartTime))
}

/** Changes when the carer comes. A time on the other side of midnight belongs to the same night as the window. */
export function withPlannedStart(times: VisitTimes, time: string): VisitTimes {
  const { slotStartTime, slotEndTime } = times
  const [before, sameDay, after] = [-1, 0, 1].map((days) => atClock(getDayAfter(slotStartTime, days), time))
  const isFar = areTwoNights(slotStartTime, sameDay!)
  if (sameDay! < slotStartTime) return plannedAt(times, isFar || after! < slotEndTime ? after! : sameDay!)
  return plannedAt(times, isFar && sameDay! >= slotEndTime ? before! : sameDay!)
}

/** A carer who is put on the visit comes at its start. */
export const plannedAtStart = (times: VisitTimes) => plannedAt(times, times.slotStartTime)

/** "10:00 - 10:30" */
export const startRange = (start: number, minutes: number) =>
  `${getShortTimeString(start)} - ${getShortTimeString(after(start, minutes))}`

/** The time that a colleague has set, with its date when it is on another day than this user's. */
export function theirRange(theirs: VisitTimes, mine: VisitTimes) {
  const start = theirs.plannedStartTime ?? theirs.slotStartTime
  const range = startRange(start, theirs.duration)
  return compareDays(start, mine.slotStartTime) ? range : `${getDateString(start)} ${range}`
}
