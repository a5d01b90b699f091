import { TIME_DAY, TIME_MINUTE } from '../../../common/constants'
import { getDateStart, getDayAfter, roundToNearest, treatAsUTC, type Instant } from '../../../common/dates'

/** Below each day are the first hours of the next one in a paler shade, so that a night is seen in one piece. */
export const overflowHours = 10
export const columnHours = 24 + overflowHours
/** Visits and tasks begin at a full quarter of an hour. */
export const stepMinutes = 15

export interface ShownDays {
  /** 00:00 of the first day. */
  first: Date
  /** How many days. */
  size: number
}

export interface Span {
  start: number
  end: number
}

/** The moment at which the clock shows this many minutes after midnight. 24 hours and more are on the next day. */
export function atMinute(day: Instant, minutes: number) {
  const date = new Date(day)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), 0, minutes)
}

/** The minutes since a day's midnight, by the clock. */
export const getClockMinutes = (day: Instant, time: Instant) =>
  (treatAsUTC(time).getTime() - treatAsUTC(day).getTime()) / TIME_MINUTE

/** How many calendar days a moment is after the first day. */
export const getDayIndex = (first: Instant, time: Instant) =>
  Math.round((getDateStart(time).getTime() - getDateStart(first).getTime()) / TIME_DAY)

/** The end of the shown time, which includes the pale hours below the last day. */
export const getShownEnd = ({ first, size }: ShownDays) =>
  atMinute(getDayAfter(first, size), overflowHours * 60)

/** The time that a click this far below the column's top means: minutes since midnight, rounded to a quarter of an hour. */
export function getPressedMinutes(y: number, hourHeight: number) {
  const hour = Math.floor(y / hourHeight)
  // The line below an hour counts as part of it.
  const part = (y - hour * hourHeight) / (hourHeight - 1)
  return hour * 60 + roundToNearest(part * 60, stepMinutes)
}

/** The length by the clock. Within the hour that comes twice it is the real length. */
function getLength({ start, end }: Span) {
  const byClock = getClockMinutes(start, end)
  return byClock > 0 ? byClock : (end - start) / TIME_MINUTE
}

/** A span of the same length that begins this many minutes after a day's midnight, by the clock. */
function spanAt(day: Instant, minutes: number, span: Span): Span {
  const [start, length] = [+atMinute(day, minutes), getLength(span)]
  const end = start + length * TIME_MINUTE
  return { start, end: getLength({ start, end }) === length ? end : +atMinute(day, minutes + length) }
}

const getStartMinutes = ({ start }: Span) => getClockMinutes(getDateStart(start), start)

/** When a span ends that has the same length, but begins at another time. */
export const getEndFrom = (start: number, span: Span) =>
  spanAt(start, getClockMinutes(getDateStart(start), start), span).end

/** The span of a box that was moved by whole days and by minutes. */
export const moveSpan = (span: Span, days: number, minutes: number) =>
  spanAt(getDayAfter(span.start, days), roundToNearest(getStartMinutes(span) + minutes, stepMinutes), span)

/** The time right after a span, or right before it if the span runs past midnight. */
export function getNextSpan(span: Span) {
  const isOverMidnight = new Date(span.end).getHours() < new Date(span.start).getHours()
  const length = getLength(span)
  return spanAt(span.start, getStartMinutes(span) + (isOverMidnight ? -length : length), span)
}

/** The span with the same start, and its end moved by this many minutes. */
export function resizeSpan(span: Span, minutes: number): Span {
  const length = roundToNearest(getLength(span) + minutes, stepMinutes)
  return { start: span.start, end: +atMinute(span.start, getStartMinutes(span) + length) }
}

export const isOnShownDay = ({ first, size }: ShownDays, time: Instant) => {
  const day = getDayIndex(first, time)
  return day >= 0 && day < size
}
