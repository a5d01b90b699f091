import { TIME_MINUTE } from '../../common/constants'
import { getShortTimeStringFromTimestamp } from '../../common/dates'
import { trackErrorMsg } from '../../common/errorReports'
import type { Visit } from '../../model/visit/Visit'

const minutesBetween = (start: number, end: number) => Math.round((end - start) / TIME_MINUTE)

/** How long a carer has worked on a day's visits, and how long was planned: "0 h 40 min / 1 h 15 min". */
export function getWorkHours(visits: Iterable<Visit>, carerId: number | null) {
  let worked = 0
  let planned = 0
  for (const visit of visits) {
    planned += minutesBetween(visit.getPlannedStartTime() ?? 0, visit.getPlannedEndTime() ?? 0)
    const [actualStartTime, actualEndTime] = [
      visit.getActualStartTime(carerId),
      visit.getActualEndTime(carerId),
    ]
    if (!actualStartTime || !actualEndTime) continue
    const minutes = minutesBetween(actualStartTime, actualEndTime)
    if (Number.isNaN(minutes))
      trackErrorMsg('NaN found in actualStartTime or actualEndTime', { actualStartTime, actualEndTime })
    else worked += minutes
  }
  return [worked, planned]
    .map((minutes) => getShortTimeStringFromTimestamp(minutes * TIME_MINUTE))
    .join(' / ')
}
