import { now } from '../../../common/clock'
import {
  getDateFromModelDateString,
  getDateStart,
  getDayAfter,
  getModelDateString,
} from '../../../common/dates'

interface Asked {
  startDate?: string
  endDate?: string
}

const dayOf = (time: string | undefined) => {
  const moment = Number(time || NaN)
  return Number.isNaN(moment) ? null : getDateStart(moment)
}

/** The first and last day that an address asks for; by default the last six months up to today. */
export function getHistoryDays({ startDate, endDate }: Asked) {
  const today = getDateStart(now())
  const halfYearAgo = new Date(today.getFullYear(), today.getMonth() - 6, today.getDate())
  return {
    first: getModelDateString(dayOf(startDate) ?? halfYearAgo),
    last: getModelDateString(getDayAfter(dayOf(endDate) ?? getDayAfter(today, 1), -1)),
  }
}

/** From 00:00 on the first day to 00:00 after the last one, as the back end and the address have it. */
export const getHistoryRange = ({ first, last }: ReturnType<typeof getHistoryDays>) => ({
  start: getDateFromModelDateString(first)!,
  end: getDayAfter(getDateFromModelDateString(last)!, 1),
})
