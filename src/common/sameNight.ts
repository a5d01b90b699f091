import { TIME_DAY, TIME_HOUR } from './constants'

/** A visit that moves by less only gets a new time in its night, on whichever side of midnight. */
export const longestNightShift = 6 * TIME_HOUR

/** Whether two starts for the same day of a series are of two nights: the series has moved past midnight between them. */
export const areTwoNights = (one: number, other: number) =>
  Math.abs(one - other) > TIME_DAY - longestNightShift
