import { TIME_DAY, TIME_MINUTE } from '../../../common/constants'
import { getDateStart, getDayAfter, roundToNearest, treatAsUTC, type Instant } from '../../../common/dates'

/** Below each day stand the first hours of the next, pale: so a night can be seen in one piece. */
export const overflowHours = 10
export const columnHours = 24 + overflowHours
/** What is planned begins at a quarter of an hour. */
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

/** The moment at which the clock shows so many minutes after midnight; from 24 hours on it is the next day's. */
export function atMinute(day: Instant, minutes: number) {
  const date = new Date(day)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), 0, minutes)
}

/** The minutes that the clock has gone since a day's midnight. */
export const getClockMinutes = (day: Instant, time: Instant) =>
  (treatAsUTC(time).getTime() - treatAsUTC(day).getTime()) / TIME_MINUTE

/** How many calendar days a moment lies after the first day. */
export const getDayIndex = (first: Instant, time: Instant) =>
  Math.round((getDateStart(time).getTime() - getDateStart(first).getTime()) / TIME_DAY)

/** The end of what is shown: the pale hours below the last day. */
export const getShownEnd = ({ first, size }: ShownDays) =>
  atMinute(getDayAfter(first, size), overflowHours * 60)

/** The quarter of an hour, in minutes since midnight, that a press names so far below the column's top. */
export function getPressedMinutes(y: number, hourHeight: number) {
  const hour = Math.floor(y / hourHeight)
  // The line below an hour belongs to it.
  const part = (y - hour * hourHeight) / (hourHeight - 1)
  return hour * 60 + roundToNearest(part * 60, stepMinutes)
}

/** By the clock; what lies in the hour that comes twice is taken as long as it is. */
function getLength({ start, end }: Span) {
  const byClock = getClockMinutes(start, end)
  return byClock > 0 ? byClock : (end - start) / TIME_MINUTE
}

/** The same length, beginning when the clock shows so many minutes after the midnight of a day. */
function spanAt(day: Instant, minutes: number, span: Span): Span {
  return { start: +atMinute(day, minutes), end: +atMinute(day, minutes + getLength(span)) }
}

const getStartMinutes = ({ start }: Span) => getClockMinutes(getDateStart(start), start)

/** Where a box goes that was moved by whole days and by minutes. */
export const moveSpan = (span: Span, days: number, minutes: number) =>
  spanAt(getDayAfter(span.start, days), roundToNearest(getStartMinutes(span) + minutes, stepMinutes), span)

/** The time right after it; before it, when it lasts over midnight. */
export function getNextSpan(span: Span) {
  const isOverMidnight = new Date(span.end).getHours() < new Date(span.start).getHours()
  const length = getLength(span)
  return spanAt(span.start, getStartMinutes(span) + (isOverMidnight ? -length : length), span)
}

/** The same start, and an end that was pulled by minutes. */
export function resizeSpan(span: Span, minutes: number): Span {
  const length = roundToNearest(getLength(span) + minutes, stepMinutes)
  return { start: span.start, end: +atMinute(span.start, getStartMinutes(span) + length) }
}

export const isOnShownDay = ({ first, size }: ShownDays, time: Instant) => {
  const day = getDayIndex(first, time)
  return day >= 0 && day < size
}
