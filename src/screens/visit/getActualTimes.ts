import { TIME_MINUTE } from '../../common/constants'
import { getRoundedNow, type ActualTimes } from '../../ui/time/timeRange'

/** The end and the duration that would be reported now; one of less than a minute counts as a minute. */
export function getActualTimes({ actualStartTime, actualEndTime }: ActualTimes) {
  const endTime = actualEndTime ?? getRoundedNow()
  return { endTime, duration: Math.max(endTime - (actualStartTime ?? endTime), TIME_MINUTE) }
}
