import { getModelDateString } from '../../common/dates'
import type { VisitRecord } from './VisitRecord'

/**
 * Identifies a visit of a series by its day. The key stays the same if the series moves to another time, and if the visit is
 * stored and gets an id. Undefined for a visit without a series.
 */
export function occurrenceOf({ recurrenceInfo }: Partial<VisitRecord>) {
  const { recurrenceId, origSlotStart } = recurrenceInfo ?? {}
  return recurrenceId != null && origSlotStart != null
    ? `${recurrenceId}/${getModelDateString(origSlotStart)}`
    : undefined
}
