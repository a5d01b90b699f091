import { TIME_HOUR, TIME_MINUTE } from '../constants'

/** Converts a timestamp to a time zone's calendar day, counted from 1 January 1970, and its time of day in milliseconds. */
export type LocalClock = (instant: number) => { day: number; time: number }

/** The row for holidays in the price table. The rows for weekdays are 0 (Sunday) to 6. */
export const WEEKDAY_HOLIDAY = 7

/** The key of an hour in the price table: "07:00:00", "-03:00:00", "24:00:00". */
export const getTimeTypeHourString = (hour: number) =>
  `${hour < 0 ? '-' : ''}${String(Math.abs(hour)).padStart(2, '0')}:00:00`

export interface PriceTable<Price> {
  clock: LocalClock
  isHoliday: (day: number) => boolean
  /** What a cell of the table holds; null if it has no price. */
  priceAt: (row: number, hour: string) => Price | null
}

/**
 * The price at a moment. On a holiday, the afternoon before it and the morning after it, the table's row for holidays
 * comes first. If that row has no price, the row of the weekday counts.
 */
export function findPrice<Price>(
  instant: number,
  { clock, isHoliday, priceAt }: PriceTable<Price>,
): Price | null {
  const { day, time } = clock(instant)
  const hour = Math.floor(time / TIME_HOUR)
  const ofHoliday = (days: number) =>
    isHoliday(day + days) ? priceAt(WEEKDAY_HOLIDAY, getTimeTypeHourString(hour - days * 24)) : null
  // Day 0 was a Thursday.
  const weekday = (((day + 4) % 7) + 7) % 7
  return ofHoliday(0) ?? ofHoliday(1) ?? ofHoliday(-1) ?? priceAt(weekday, getTimeTypeHourString(hour))
}

/**
 * Splits a visit's billed minutes by price. Either all have the price of the hour in which the visit starts, or each
 * has the price of its own hour.
 */
export function splitByPrice<Price>(
  start: number,
  minutes: number,
  isSplit: boolean,
  table: PriceTable<Price>,
): { price: Price | null; minutes: number }[] {
  if (!isSplit) return [{ price: findPrice(start, table), minutes }]
  const parts: { price: Price | null; minutes: number }[] = []
  let [at, left] = [start, minutes]
  while (left > 0) {
    const untilNextHour = Math.ceil((TIME_HOUR - (table.clock(at).time % TIME_HOUR)) / TIME_MINUTE)
    const taken = Math.min(left, untilNextHour)
    parts.push({ price: findPrice(at, table), minutes: taken })
    at += taken * TIME_MINUTE
    left -= taken
  }
  return parts
}

/** Money is counted in whole cents. Each line is rounded once, and totals add up the lines as they are shown. */
export const getCents = (hourlyPrice: number, minutes: number) =>
  // Prices may have more decimals than money has.
  Math.round((Math.round(hourlyPrice * 10_000) * minutes) / 6000)

export const getVatCents = (cents: number, percentage: number) =>
  Math.round((cents * Math.round(percentage * 100)) / 10_000)
