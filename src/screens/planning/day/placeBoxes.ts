import type { Visit } from '../../../model/visit/Visit'
import { getBox, hoursOfAxis } from '../timeAxis'
import type { DayView } from './DayView'

export interface PlacedVisit {
  visit: Visit
  /** On the time axis, in hours. */
  start: number
  length: number
}

/** Where visits lie in a carer's row, or (null) among the unfilled ones. */
export const placeBoxes = (
  { board, showsReportedTimes }: DayView,
  visits: readonly Visit[],
  carerId: number | null,
): PlacedVisit[] =>
  visits.map((visit) => ({
    visit,
    ...getBox(visit, { dayStart: board.startDate, carerId, showReportedTimes: showsReportedTimes }),
  }))

/** The part of a box that lies on the day's axis. One that lies beside it, with a window that reaches in, stands at its edge. */
export function clipToDay({ start, length }: Pick<PlacedVisit, 'start' | 'length'>) {
  const end = Math.min(start + length, hoursOfAxis)
  const from = Math.max(start, 0)
  return end > from
    ? { start: from, length: end - from }
    : { start: 0, length: Math.min(length, hoursOfAxis) }
}
