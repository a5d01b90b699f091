import { getDateFromModelDateString, getDateStart, getModelDateString } from '../../../common/dates'
import { now } from '../../../common/clock'

export const weekCounts = [1, 2, 4] as const
export type WeekCount = (typeof weekCounts)[number]

interface ShownWeeks {
  /** A day of the first week, such as "2026-03-12". */
  date: string
  weeks: WeekCount
}

/** Reads the query of an address. Without a readable day it is today, without a readable number one week. */
export function readWeeks({ date, weeks }: Record<string, string | undefined> = {}): ShownWeeks {
  const day = getDateFromModelDateString(date)
  const isDay = day !== null && !Number.isNaN(day.getTime())
  return {
    date: getModelDateString(getDateStart(isDay ? day : now())),
    weeks: weekCounts.find((count) => count === Number.parseInt(weeks ?? '', 10)) ?? 1,
  }
}

/** The address that opens the same weeks again. */
export const getWeeksAddress = (page: string, { date, weeks }: ShownWeeks) =>
  `${page}?date=${date}&weeks=${weeks}`
