import { atClock, getDayAfter, type Instant } from '../../../common/dates'

/** The moments of a shift that begins on a day. One that ends by the clock before its start ends on the next day. */
export const placeShift = (day: Instant, start: string, end: string) => ({
  slotStartTime: atClock(day, start),
  slotEndTime: atClock(getDayAfter(day, start > end ? 1 : 0), end),
})
