import { now } from '../../common/clock'
import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import {
  compareDays,
  getClockTimeOn,
  getCompensatedTimeFromDayStartMs,
  roundToNearest,
} from '../../common/dates'

/** Instants, as a visit or work shift holds them. */
export interface TimeRange {
  actualStartTime: number | null
  actualEndTime: number | null
  plannedStartTime: number | null
  plannedEndTime: number | null
}

export type ActualTimes = Pick<TimeRange, 'actualStartTime' | 'actualEndTime'>

/** Now, to the nearest minute. */
export const getRoundedNow = () => roundToNearest(now(), TIME_MINUTE)

/** The same time on the wall clock, some days later or earlier. */
const movedByDays = (instant: number, days: number) =>
  getClockTimeOn(instant, getCompensatedTimeFromDayStartMs(instant), days)

/** The start that a typed time means: on the day on which it lies within 12 hours of the planned start. */
export function placeStart(time: number, plannedStart: number) {
  const start = getClockTimeOn(plannedStart, time)
  if (plannedStart - start > 12 * TIME_HOUR) return getClockTimeOn(plannedStart, time, 1)
  if (start - plannedStart > 12 * TIME_HOUR) return getClockTimeOn(plannedStart, time, -1)
  return start
}

/** The end that a typed time means: the next time the clock shows it after the start, and a minute at the least. */
export function placeEnd(time: number, start: number) {
  const end = getClockTimeOn(start, time)
  if (end === start) return start + TIME_MINUTE
  if (end > start) return end
  // Of an hour that the clock shows twice in autumn, the second run may be meant.
  const again = end + TIME_HOUR
  const isSameTime = getCompensatedTimeFromDayStartMs(again) === getCompensatedTimeFromDayStartMs(end)
  return isSameTime && again > start ? again : getClockTimeOn(start, time, 1)
}

/** The end that goes with a new start: after it, and not more than 24 hours. */
export function keepEndAfter(start: number, end: number) {
  const later = end > start ? end : movedByDays(end, 1)
  const earlier = movedByDays(later, -1)
  return later - start > TIME_DAY && earlier > start ? earlier : later
}

/** The actual start of what begins now. */
export function getActualStartTimeFromNow(plannedStart: number | null) {
  const present = getRoundedNow()
  // However late or early on its day. Nobody has begun at a time that is still to come: tomorrow's visit begins today.
  if (plannedStart === null || plannedStart > present || compareDays(plannedStart, present)) return present
  const start = placeStart(getCompensatedTimeFromDayStartMs(present), plannedStart)
  // Of an hour that the clock shows twice in autumn, the present one is meant.
  return compareDays(start, present) ? present : start
}

/** The actual end of what ends now. */
export function getActualEndTimeFromNow(start: number) {
  const present = getRoundedNow()
  const isWithinDay = present > start && present < movedByDays(start, 1)
  return isWithinDay ? present : placeEnd(getCompensatedTimeFromDayStartMs(present), start)
}

const shortLimit = 4 * TIME_MINUTE

/** Whether the length of a range calls for a second look: next to nothing, or much more than was planned. */
export function isLengthUnusual(length: number, { plannedStartTime, plannedEndTime }: TimeRange) {
  if (length <= shortLimit) return true
  if (plannedStartTime === null || plannedEndTime === null) return false
  return length >= plannedEndTime - plannedStartTime + TIME_HOUR
}
