import { now } from '../../../common/clock'
import { getDateStart, getDayAfter } from '../../../common/dates'

interface Asked {
  startDate?: string
  endDate?: string
}

const dayOf = (time: string | undefined) => {
  const moment = Number(time || NaN)
  return Number.isNaN(moment) ? null : getDateStart(moment)
}

/** The days that an address asks for; without them the last six months, today too. */
export function getHistoryRange({ startDate, endDate }: Asked) {
  const today = getDateStart(now())
  const halfYearAgo = new Date(today.getFullYear(), today.getMonth() - 6, today.getDate())
  return { start: dayOf(startDate) ?? halfYearAgo, end: dayOf(endDate) ?? getDayAfter(today, 1) }
}
