import { TIME_DAY, TIME_MINUTE } from '../../common/constants'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitPausingEnabled, EPropertyVisitTimeEditDisabled } from '../../common/propertyNames'
import { storage } from '../../common/storage'
import {
  getActualEndTimeFromNow,
  getActualStartTimeFromNow,
  getRoundedNow,
  type ActualTimes,
} from '../../ui/time/timeRange'

export const PauseableTimeRangeInputMode = {
  /** Start and end can be typed. */
  NORMAL: 1,
  /** The time with the client is counted, and can be paused. The end is the start plus the counted time. */
  PAUSING: 2,
  /** The times can't be edited. */
  DISABLED: 3,
} as const

/** How the organisation has the time of its visits reported. */
export function getTimeMode() {
  if (isPropertyEnabled(EPropertyVisitTimeEditDisabled)) return PauseableTimeRangeInputMode.DISABLED
  return isPropertyEnabled(EPropertyVisitPausingEnabled)
    ? PauseableTimeRangeInputMode.PAUSING
    : PauseableTimeRangeInputMode.NORMAL
}

export const canPause = () => getTimeMode() === PauseableTimeRangeInputMode.PAUSING

/** The count of a visit that can be paused. */
export interface Count {
  /** What had been counted when the count last resumed or stopped, in ms. */
  duration?: number | null
  /** Null while the count is paused. */
  resumedAt?: number | null
}

/** The times that a carer reports for a visit. */
export interface ReportedTimes extends ActualTimes, Count {}

/** The time counted so far; null before the start. The first minute counts at once. */
export function getCounted({ actualStartTime, actualEndTime, duration, resumedAt }: ReportedTimes) {
  if (!actualStartTime) return null
  const before = duration || (actualEndTime ? actualEndTime - actualStartTime : TIME_MINUTE)
  return before + (resumedAt ? Math.max(getRoundedNow() - resumedAt, 0) : 0)
}

/**
 * The times of a visit that is under way. If its count hasn't begun, as on another device or before the organisation had pauses,
 * it runs from the start.
 */
export function withCount(times: ReportedTimes): ReportedTimes {
  const { actualStartTime, actualEndTime, duration, resumedAt } = times
  const isUncounted = canPause() && actualStartTime && !actualEndTime && duration == null && !resumedAt
  return isUncounted
    ? { actualStartTime, actualEndTime, duration: TIME_MINUTE, resumedAt: actualStartTime }
    : times
}

export const pause = (times: ReportedTimes): Count => ({ duration: getCounted(times), resumedAt: null })

export const resume = (times: ReportedTimes): Count => ({
  duration: getCounted(times),
  resumedAt: getRoundedNow(),
})

/** The times of a visit that starts now, or that is reopened after its end: a reopened visit doesn't count by itself. */
export function getStartTimes(
  times: ReportedTimes,
  plannedStart: number | null,
  isOpenedAgain: boolean,
): ReportedTimes {
  const { actualEndTime } = times
  const actualStartTime = times.actualStartTime ?? getActualStartTimeFromNow(plannedStart)
  if (!canPause()) return { actualStartTime, actualEndTime }
  if (!isOpenedAgain)
    return { actualStartTime, actualEndTime, ...resume({ ...times, actualStartTime, resumedAt: null }) }
  // The office may have corrected the end since it was counted.
  return {
    actualStartTime,
    actualEndTime,
    ...pause({ actualStartTime, actualEndTime, duration: actualEndTime ? null : times.duration }),
  }
}

/** The times of a visit that ends now; null when its end would not be after its start. */
export function getEndTimes(times: ReportedTimes): ReportedTimes | null {
  const { actualStartTime } = times
  if (!actualStartTime) return null
  const { endTime } = getActualTimes(times)
  const actualEndTime = canPause()
    ? endTime
    : (times.actualEndTime ?? getActualEndTimeFromNow(actualStartTime))
  if (actualEndTime <= actualStartTime) return null
  return { actualStartTime, actualEndTime, ...(canPause() && pause(times)) }
}

/** The end and the duration that would be reported now. A duration of less than a minute counts as one minute. */
export function getActualTimes(times: ReportedTimes) {
  const start = times.actualStartTime
  const endTime = start && canPause() ? start + getCounted(times)! : (times.actualEndTime ?? getRoundedNow())
  return { endTime, duration: Math.max(endTime - (start ?? endTime), TIME_MINUTE) }
}

/**
 * Call this while the count runs: setting the clock back must not shorten it. If that has happened since the last call, even
 * before a restart of the app, this returns the count to continue with.
 */
export function findLostCount(name: string, times: ReportedTimes): Count | null {
  const { duration, resumedAt } = times
  const counted = getCounted(times)
  if (!resumedAt || !counted) return null
  const id = `visitCount_${name}`
  const last = storage.read<Count & { counted: number }>(id)?.value
  const isSameCount = last?.resumedAt === resumedAt && last.duration === duration
  if (isSameCount && last.counted > counted) return { duration: last.counted, resumedAt: getRoundedNow() }
  storage.write({ id, value: { duration, resumedAt, counted }, maxAge: TIME_DAY })
  return null
}
