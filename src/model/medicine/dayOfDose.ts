import { TIME_HOUR } from '../../common/constants'
import { getCompensatedTimeFromDayStartMs, getDayAfter, getDayAsUTC, type Instant } from '../../common/dates'
import type { AdministrationSlot } from './AdministrationRecord'

/**
 * A late visit gives the doses of the evening after midnight, and who was there all night may mark them in the morning. The
 * time is that of the wall clock, since midnight.
 */
export const isOfDayBefore = (slot: AdministrationSlot, time: number, beganDayBefore = false) =>
  (slot === 'evening' || slot === 'night') && time < (beganDayBefore ? 12 : 4) * TIME_HOUR

/** Midnight in UTC of the day whose dose is given on a visit: one that lasts overnight gives those of the next morning. */
export function dayOfDose(slot: AdministrationSlot, start: Instant, end = start) {
  const time = getCompensatedTimeFromDayStartMs(start)
  if (isOfDayBefore(slot, time)) return getDayAsUTC(getDayAfter(start, -1))
  const isOfMorning = slot === 'morning' || slot === 'am'
  return getDayAsUTC(isOfMorning && time >= 12 * TIME_HOUR ? end : start)
}
