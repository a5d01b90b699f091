import { TIME_DAY, TIME_HOUR } from './constants'

/** A visit that moves by less than this stays in the same night, even if it crosses midnight. */
export const longestNightShift = 6 * TIME_HOUR

/** Whether two times are so far apart that one was probably meant for the other side of midnight. */
export const areTwoNights = (one: number, other: number) =>
  Math.abs(one - other) > TIME_DAY - longestNightShift
