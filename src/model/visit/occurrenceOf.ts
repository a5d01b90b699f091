import { getModelDateString } from '../../common/dates'
import type { VisitRecord } from './VisitRecord'

/**
 * Names a visit of a series by its day, so that it stays the same one when its series gets another time, and when it is stored
 * and gets an id. Undefined when the visit is of no series.
 */
export function occurrenceOf({ recurrenceInfo }: Partial<VisitRecord>) {
  const { recurrenceId, origSlotStart } = recurrenceInfo ?? {}
  return recurrenceId != null && origSlotStart != null
    ? `${recurrenceId}/${getModelDateString(origSlotStart)}`
    : undefined
}
