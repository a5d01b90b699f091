import { getDateString, getDayAfter, getTwoDigitString, type Instant } from '../../common/dates'
import { inFinland } from '../../common/properties'

export const timeSpans = ['1mnth', '2wk', '1wk'] as const
export type TimeSpan = (typeof timeSpans)[number]

/**
 * The days that a button shows, as many back as ahead. A date that a month lacks becomes one at the start of the next.
 */
export function getTimeWindow(timeSpan: TimeSpan, today: Instant) {
  const around = (step: number) => {
    if (timeSpan !== '1mnth') return getDayAfter(today, step * (timeSpan === '2wk' ? 14 : 7))
    const date = new Date(today)
    return new Date(date.getFullYear(), date.getMonth() + step, date.getDate())
  }
  return { startDate: around(-1), endDate: around(1) }
}

/** "05.03.2026" or "5 Mar 2026" */
export function getAxisDate(time: number) {
  if (!inFinland()) return getDateString(time)
  const date = new Date(time)
  return `${getTwoDigitString(date.getDate())}.${getTwoDigitString(date.getMonth() + 1)}.${date.getFullYear()}`
}

/**
 * Where to draw the line for today: at today's point, or midway between the points before and after. Null if all points
 * are on one side.
 */
export function placeToday(times: readonly number[], today: number): number | null {
  const next = times.findIndex((time) => time >= today)
  if (next < 1) return null
  return times[next] === today ? today : (times[next - 1]! + times[next]!) / 2
}

const steps = [1, 2, 3, 7, 14]

/** About five dates to show below the chart, evenly spaced and with today among them. */
export function chooseTicks(times: readonly number[], today: number): number[] {
  const step = steps.find((days) => times.length / days <= 6) ?? Math.ceil(times.length / 6)
  const middle = Math.max(0, times.indexOf(today))
  return times.filter((_, place) => (place - middle) % step === 0)
}
