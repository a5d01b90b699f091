import type { Visit } from '../../../model/visit/Visit'
import { getBox, hoursOfAxis } from '../timeAxis'
import type { DayView } from './DayView'

export interface PlacedVisit {
  visit: Visit
  /** On the time axis, in hours. */
  start: number
  length: number
}

/** Where visits are drawn in a carer's row, or among the unfilled visits (null). */
export const placeBoxes = (
  { board, showsReportedTimes }: DayView,
  visits: readonly Visit[],
  carerId: number | null,
): PlacedVisit[] =>
  visits.map((visit) => ({
    visit,
    ...getBox(visit, { dayStart: board.startDate, carerId, showReportedTimes: showsReportedTimes }),
  }))

/**
 * The part of a box that is on the day's axis. A box outside the axis, of a visit whose window reaches into the day, goes to the
 * start of the axis.
 */
export function clipToDay({ start, length }: Pick<PlacedVisit, 'start' | 'length'>) {
  const end = Math.min(start + length, hoursOfAxis)
  const from = Math.max(start, 0)
  return end > from
    ? { start: from, length: end - from }
    : { start: 0, length: Math.min(length, hoursOfAxis) }
}
