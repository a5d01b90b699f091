import { now } from '../../common/clock'
import { TIME_DAY, TIME_MINUTE } from '../../common/constants'
import {
  compareDays,
  getClockTimeOn,
  getCompensatedTimeFromDayStartMs,
  roundToNextFiveMinutes,
  type Instant,
} from '../../common/dates'

export interface PlannedTimes {
  plannedStartTime: number
  plannedEndTime: number
}

const usualLength = 30 * TIME_MINUTE

/** A clock time, in milliseconds since midnight, on the day of an instant or some days later. It is rounded up to 5 minutes. */
const clockTimeOn = (day: Instant, time: number, days = 0) =>
  roundToNextFiveMinutes(getClockTimeOn(day, time, days)).getTime()

/** What a carer plans begins at the current time of day, on whatever day. */
export function getFirstTimes(day: number = now()): PlannedTimes {
  const plannedStartTime = compareDays(day, now())
    ? roundToNextFiveMinutes(now()).getTime()
    : clockTimeOn(day, getCompensatedTimeFromDayStartMs(now()))
  return { plannedStartTime, plannedEndTime: plannedStartTime + usualLength }
}

/** Changes the start. The end moves too if it would be before the start, or more than a day after it. */
export function moveStart({ plannedEndTime }: PlannedTimes, day: Instant, time: number): PlannedTimes {
  const plannedStartTime = clockTimeOn(day, time)
  if (plannedEndTime < plannedStartTime)
    return { plannedStartTime, plannedEndTime: plannedStartTime + usualLength }
  if (plannedEndTime - plannedStartTime <= TIME_DAY) return { plannedStartTime, plannedEndTime }
  return moveEnd({ plannedStartTime, plannedEndTime }, getCompensatedTimeFromDayStartMs(plannedEndTime))
}

/** Sets the end to the next moment at which the clock shows this time. */
export function moveEnd({ plannedStartTime }: PlannedTimes, time: number): PlannedTimes {
  const end = clockTimeOn(plannedStartTime, time)
  return {
    plannedStartTime,
    plannedEndTime: end < plannedStartTime ? clockTimeOn(plannedStartTime, time, 1) : end,
  }
}
