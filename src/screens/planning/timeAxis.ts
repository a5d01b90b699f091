import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getTwoDigitString, roundToNearest, treatAsUTC, type Instant } from '../../common/dates'
import type { Visit } from '../../model/visit/Visit'

/**
 * The day's time axis has 24 columns, even when the clocks change. Times are placed by clock time since the board's midnight, so
 * 10:00 is always at 10.
 */
export const hoursOfAxis = 24
/** The first hour on the screen when a new day opens. */
export const firstHourShown = 7
const hoursAtOnce = 3
const snapDistance = 10

/** Pixels per hour, for a zoom factor between 0.3 and 2. */
export const getHourWidth = (zoom: number) => Math.round(100 * zoom)

export const getHoursOnAxis = (dayStart: Instant, time: Instant) =>
  (treatAsUTC(time).getTime() - treatAsUTC(dayStart).getTime()) / TIME_HOUR

/** The moment at which the clock shows this many minutes after the board's midnight. */
export function getTimeOnAxis(dayStart: Instant, minutes: number) {
  const day = new Date(dayStart)
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), 0, minutes)
}

interface DraggedBox {
  /** Where the box began, in hours. */
  start: number
  /** How far it has been dragged, in pixels. */
  movedBy: number
  hourWidth: number
  /** The organisation's grid, in minutes. */
  resolution: number
}

/**
 * The minutes after midnight at which a dragged box begins, kept within the day. A box that began the evening before can keep its
 * start.
 */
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
  /** The carer in whose row the box is; null for the unfilled visits. */
  carerId: number | null
  /** Uses the times that carers have reported, where there are any. */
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
  // By the clock, like its place: the box of a night visit ends at the right hour even when the clocks change.
  const byTheClock = from == null ? 0 : getHoursOnAxis(from, from + length)
  return { start: (place ?? 0) / TIME_HOUR, length: byTheClock > 0 ? byTheClock : length / TIME_HOUR }
}

/** Keeps the same time of day at the left edge after a zoom. */
export const getScrollAfterZoom = (left: number, before: number, after: number) => (left / before) * after

/** Where a click on one of the scroll buttons leads. */
export function getScrollByButton(left: number, hourWidth: number, direction: -1 | 1) {
  const hour = Math.trunc(left / hourWidth) + direction * hoursAtOnce
  return Math.min(Math.max(hour, 0), hoursOfAxis) * hourWidth
}

/** The edge, if the user has scrolled almost to it, else null. */
export function getSnapTarget(left: number, previous: number, farthest: number) {
  if (left < previous && left > 0 && left < snapDistance) return 0
  if (left > previous && left < farthest && farthest - left < snapDistance) return farthest
  return null
}
