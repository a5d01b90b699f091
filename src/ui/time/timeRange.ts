import { now } from '../../common/clock'
import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import {
  compareDays,
  getClockTimeOn,
  getCompensatedTimeFromDayStartMs,
  roundToNearest,
} from '../../common/dates'

/** Timestamps, as in a visit or work shift. */
export interface TimeRange {
  actualStartTime: number | null
  actualEndTime: number | null
  plannedStartTime: number | null
  plannedEndTime: number | null
}

export type ActualTimes = Pick<TimeRange, 'actualStartTime' | 'actualEndTime'>

/** The current time, rounded to the nearest minute. */
export const getRoundedNow = () => roundToNearest(now(), TIME_MINUTE)

/** The same time of day, some days later or earlier. */
const movedByDays = (instant: number, days: number) =>
  getClockTimeOn(instant, getCompensatedTimeFromDayStartMs(instant), days)

/** The start that a typed time means: the one within 12 hours of the planned start. */
export function placeStart(time: number, plannedStart: number) {
  const start = getClockTimeOn(plannedStart, time)
  if (plannedStart - start > 12 * TIME_HOUR) return getClockTimeOn(plannedStart, time, 1)
  if (start - plannedStart > 12 * TIME_HOUR) return getClockTimeOn(plannedStart, time, -1)
  return start
}

/** The end that a typed time means: the next time after the start when the clock shows it, at least a minute later. */
export function placeEnd(time: number, start: number) {
  const end = getClockTimeOn(start, time)
  if (end === start) return start + TIME_MINUTE
  if (end > start) return end
  // In autumn the clock shows one hour twice, and the second time may be meant.
  const again = end + TIME_HOUR
  const isSameTime = getCompensatedTimeFromDayStartMs(again) === getCompensatedTimeFromDayStartMs(end)
  return isSameTime && again > start ? again : getClockTimeOn(start, time, 1)
}

/** Moves the end to within 24 hours after a new start. */
export function keepEndAfter(start: number, end: number) {
  const later = end > start ? end : movedByDays(end, 1)
  const earlier = movedByDays(later, -1)
  return later - start > TIME_DAY && earlier > start ? earlier : later
}

/** The actual start of something that begins now. */
export function getActualStartTimeFromNow(plannedStart: number | null) {
  const present = getRoundedNow()
  // The current time counts, however late or early on the planned day. A start is never in the future, so tomorrow's
  // visit may begin today.
  if (plannedStart === null || plannedStart > present || compareDays(plannedStart, present)) return present
  const start = placeStart(getCompensatedTimeFromDayStartMs(present), plannedStart)
  // In the hour that the clock shows twice in autumn, the current time counts.
  return compareDays(start, present) ? present : start
}

/** The actual end of something that ends now. */
export function getActualEndTimeFromNow(start: number) {
  const present = getRoundedNow()
  const isWithinDay = present > start && present < movedByDays(start, 1)
  return isWithinDay ? present : placeEnd(getCompensatedTimeFromDayStartMs(present), start)
}

const shortLimit = 4 * TIME_MINUTE

/** Whether a length is worth a second look: very short, or much longer than planned. */
export function isLengthUnusual(length: number, { plannedStartTime, plannedEndTime }: TimeRange) {
  if (length <= shortLimit) return true
  if (plannedStartTime === null || plannedEndTime === null) return false
  return length >= plannedEndTime - plannedStartTime + TIME_HOUR
}
