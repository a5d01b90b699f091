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
