import {
  compareDays,
  getShortDateString,
  getShortTimeString,
  millisecondsToShortTimeString,
} from '../../common/dates'
import { toTightLongDistanceString } from '../../common/distances'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyMobileReportTravelTime, EPropertyMobileShowTravelReports } from '../../common/propertyNames'
import { t } from '../../common/texts'
import type { WorkShiftRecord } from '../../model/work/WorkRecord'

type Times = Pick<
  WorkShiftRecord,
  'plannedStartTime' | 'plannedEndTime' | 'actualStartTime' | 'actualEndTime'
>

/** "27.3. " before the times of a shift that began on another day, so that last night's isn't taken for tonight's. */
const getOtherDay = (start: number, selectedDate: Date) =>
  compareDays(start, selectedDate) ? '' : `${getShortDateString(start)} `

/** "07:00 - 15:00" and "(07:10-15:05)"; null when nothing is planned. */
export function getWorkShiftTimes(shift: Times, selectedDate: Date) {
  const { plannedStartTime: start, plannedEndTime: end, actualStartTime, actualEndTime } = shift
  if (!start || !end) return null
  return {
    planned: `${getOtherDay(start, selectedDate)}${getShortTimeString(start)} - ${getShortTimeString(end)}`,
    actual: actualStartTime
      ? `(${getShortTimeString(actualStartTime)}-${getShortTimeString(actualEndTime, ' ')})`
      : '',
  }
}

/** "26.3. 22:00-07:00, 22:00-07:00" */
export const joinWorkTimes = (shifts: readonly Times[], selectedDate: Date) =>
  shifts
    .map(({ plannedStartTime: start, plannedEndTime: end }) => {
      const day = start ? getOtherDay(start, selectedDate) : ''
      return `${day}${getShortTimeString(start, '')}-${getShortTimeString(end, '')}`
    })
    .join(', ')

/** The distance and travel time that the carer has reported, as far as the organisation wants them. */
export function getTravelLines({ travelReport }: Pick<WorkShiftRecord, 'travelReport'>) {
  const { distance, travelTime } = travelReport
  return [
    isPropertyEnabled(EPropertyMobileShowTravelReports) &&
      Number.isFinite(distance) &&
      t('workShift.travel distance', { distance: toTightLongDistanceString(distance / 1000) }),
    isPropertyEnabled(EPropertyMobileReportTravelTime) &&
      Number.isFinite(travelTime) &&
      t('workShift.travel time', { travelTime: millisecondsToShortTimeString(travelTime) }),
  ].filter((line) => typeof line === 'string')
}
