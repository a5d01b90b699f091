import { atClock, getDayAfter, type Instant } from '../../../common/dates'

/** The start and end of a shift that begins on this day. When its end time is before its start time, it ends on the next day. */
export const placeShift = (day: Instant, start: string, end: string) => ({
  slotStartTime: atClock(day, start),
  slotEndTime: atClock(getDayAfter(day, start > end ? 1 : 0), end),
})
