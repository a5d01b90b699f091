import { getDateFromModelDateString, getDateStart, getModelDateString } from '../../../common/dates'
import { now } from '../../../common/clock'

export const weekCounts = [1, 2, 4] as const
export type WeekCount = (typeof weekCounts)[number]

interface ShownWeeks {
  /** A day of the first week, such as "2026-03-12". */
  date: string
  weeks: WeekCount
  /** Whether this very day was asked for, not just its week. */
  isPicked: boolean
}

/**
 * Reads the query of an address. Without a readable day it is today, without a readable number one week. Links from
 * other pages name only a day. An address that names the weeks too is the calendar's own, read again after a reload.
 */
export function readWeeks({ date, weeks }: Record<string, string | undefined> = {}): ShownWeeks {
  const day = getDateFromModelDateString(date)
  const isDay = day !== null && !Number.isNaN(day.getTime())
  return {
    date: getModelDateString(getDateStart(isDay ? day : now())),
    weeks: weekCounts.find((count) => count === Number.parseInt(weeks ?? '', 10)) ?? 1,
    isPicked: weeks === undefined,
  }
}

/** The address that opens the same weeks again. */
export const getWeeksAddress = (page: string, { date, weeks }: Omit<ShownWeeks, 'isPicked'>) =>
  `${page}?date=${date}&weeks=${weeks}`
