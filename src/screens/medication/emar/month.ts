import { getMonthEnd, getMonthStart, type Instant } from '../../../common/dates'

/** The first and last millisecond of a day's month, in this device's time zone. */
export const getBounds = (day: Instant) => ({
  start: getMonthStart(day).toISOString(),
  stop: new Date(getMonthEnd(day).getTime() - 1).toISOString(),
})

/**
 * The month in which the address's range ends, or today's month. The range is kept if the address has both its ends.
 */
export function readMonth(
  { timestampStart: start, timestampStop: stop }: Record<string, string | undefined>,
  today: Instant,
) {
  const end = Date.parse(stop ?? '')
  const currentDay = new Date(Number.isNaN(end) ? today : end - 1)
  return { currentDay, ...(start && !Number.isNaN(end) ? { start, stop: stop! } : getBounds(currentDay)) }
}

export interface DayColumn {
  day: number
  isToday: boolean
  isMonday: boolean
}

export function getDayColumns(currentDay: Date, today: Date) {
  const first = getMonthStart(currentDay)
  const isThisMonth = getMonthStart(today).getTime() === first.getTime()
  const daysInMonth = new Date(getMonthEnd(first).getTime() - 1).getDate()
  return Array.from({ length: daysInMonth }, (_, place): DayColumn => {
    const date = new Date(first.getFullYear(), first.getMonth(), place + 1)
    return {
      day: place + 1,
      isToday: isThisMonth && today.getDate() === place + 1,
      isMonday: date.getDay() === 1,
    }
  })
}
