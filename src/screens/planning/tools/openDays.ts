import { now } from '../../../common/clock'
import { getDateStart } from '../../../common/dates'
import { isPropertyEnabled } from '../../../common/properties'
import { ESettingsEditingPastVisitsDisabled } from '../../../common/propertyNames'
import type { Board } from '../Board'

/** The days of a board that tools may change, up to the midnight after the last one; null when all of them are closed. */
export function getOpenDays({ startDate, endDate }: Pick<Board, 'startDate' | 'endDate'>) {
  const today = getDateStart(now())
  const areClosed = startDate < today && isPropertyEnabled(ESettingsEditingPastVisitsDisabled)
  const start = areClosed ? today : startDate
  return start < endDate ? { start, end: endDate } : null
}
