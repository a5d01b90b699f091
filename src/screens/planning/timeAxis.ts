import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getTwoDigitString, roundToNearest, treatAsUTC, type Instant } from '../../common/dates'
import type { Visit } from '../../model/visit/Visit'

/**
 * The day's time axis: 24 columns, whatever the clocks do that night. Times stand on it in hours by the clock since the
 * board's midnight, so that 10:00 always lies at 10.
 */
export const hoursOfAxis = 24
/** Where a new day begins on the screen. */
export const firstHourShown = 7
const hoursAtOnce = 3
const snapDistance = 10

/** Pixels for an hour, from a zoom factor between 0.3 and 2. */
export const getHourWidth = (zoom: number) => Math.round(100 * zoom)

export const getHoursOnAxis = (dayStart: Instant, time: Instant) =>
  (treatAsUTC(time).getTime() - treatAsUTC(dayStart).getTime()) / TIME_HOUR

/** The moment at which the clock shows so many minutes after the board's midnight. */
export function getTimeOnAxis(dayStart: Instant, minutes: number) {
  const day = new Date(dayStart)
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), 0, minutes)
}

interface DraggedBox {
  /** Where it began, in hours. */
  start: number
  /** So many pixels it has been dragged. */
  movedBy: number
  hourWidth: number
  /** The organisation's grid, in minutes. */
  resolution: number
}

/** The minutes after midnight at which a dragged box begins, within the day. What began the evening before can keep its start. */
export function getDraggedMinutes({ start, movedBy, hourWidth, resolution }: DraggedBox) {
  const before = Math.round(start * 60)
  if (!movedBy) return before
  const minutes = roundToNearest((start + movedBy / hourWidth) * 60, resolution)
  return Math.min(Math.max(minutes, Math.min(before, 0)), hoursOfAxis * 60 - resolution)
}

/** 455 gives "07:35". */
export function getAxisTimeString(minutes: number) {
  const ofDay = ((minutes % 1440) + 1440) % 1440
  return `${getTwoDigitString(Math.floor(ofDay / 60))}:${getTwoDigitString(ofDay % 60)}`
}

export interface BoxOptions {
  dayStart: Instant
  /** Whose lane the box lies in; null among the unfilled visits. */
  carerId: number | null
  /** Shows when carers say that they were there, where they do. */
  showReportedTimes?: boolean
}

/** Where a visit's box begins on the axis and how long it is, in hours. */
export function getBox(visit: Visit, { dayStart, carerId, showReportedTimes = false }: BoxOptions) {
  const status = visit.getStatus(carerId)
  const [start, end] = [visit.getActualStartTime(carerId), visit.getActualEndTime(carerId)]
  const isReported = showReportedTimes && status === 'OK' && start && end
  const hasBegun = showReportedTimes && status !== 'NOT_STARTED' && status !== 'CANCELLED' && start
  const place = hasBegun
    ? visit.getCompensatedDifferenceSinceDayStartForActual(dayStart, carerId)
    : visit.getCompensatedDifferenceSinceDayStart(dayStart, carerId === null)
  const from = hasBegun ? start : visit.getStartTime()
  const length = isReported ? end - start : visit.getDuration() * TIME_MINUTE
  // By the clock, as its place is: a night's box ends at its hour also when the clocks change.
  const byTheClock = from == null ? 0 : getHoursOnAxis(from, from + length)
  return { start: (place ?? 0) / TIME_HOUR, length: byTheClock > 0 ? byTheClock : length / TIME_HOUR }
}

/** After a zoom the same time of day stands at the left edge. */
export const getScrollAfterZoom = (left: number, before: number, after: number) => (left / before) * after

/** Where a click on one of the scroll buttons leads. */
export function getScrollByButton(left: number, hourWidth: number, direction: -1 | 1) {
  const hour = Math.trunc(left / hourWidth) + direction * hoursAtOnce
  return Math.min(Math.max(hour, 0), hoursOfAxis) * hourWidth
}

/** Who scrolls almost to an edge wants to be there; null when nothing is to be done. */
export function getSnapTarget(left: number, previous: number, farthest: number) {
  if (left < previous && left > 0 && left < snapDistance) return 0
  if (left > previous && left < farthest && farthest - left < snapDistance) return farthest
  return null
}
