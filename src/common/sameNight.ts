import { TIME_DAY, TIME_HOUR } from './constants'

/** A visit that moves by less only gets a new time in its night, on whichever side of midnight. */
export const longestNightShift = 6 * TIME_HOUR

/** Whether two times lie so far apart that one was rather meant for the other side of midnight. */
export const areTwoNights = (one: number, other: number) =>
  Math.abs(one - other) > TIME_DAY - longestNightShift
