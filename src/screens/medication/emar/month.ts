import { getMonthEnd, getMonthStart, type Instant } from '../../../common/dates'

/** The first moment and the last millisecond of a day's month, here. */
export const getBounds = (day: Instant) => ({
  start: getMonthStart(day).toISOString(),
  stop: new Date(getMonthEnd(day).getTime() - 1).toISOString(),
})

/** The month that an address names, with its bounds as they stand there; without both, that of the present day. */
export function readMonth(
  { timestampStart: start, timestampStop: stop }: Record<string, string | undefined>,
  today: Instant,
) {
  const end = Date.parse(stop ?? '')
  const currentDay = new Date(Number.isNaN(end) ? today : end - 1)
  return { currentDay, ...(start && !Number.isNaN(end) ? { start, stop: stop! } : getBounds(currentDay)) }
}

/** A column of the record. */
export interface DayColumn {
  day: number
  isToday: boolean
  isMonday: boolean
}

/** The days of a day's month. */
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
