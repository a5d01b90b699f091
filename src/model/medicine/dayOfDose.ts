import { TIME_HOUR } from '../../common/constants'
import { getCompensatedTimeFromDayStartMs, getDayAfter, getDayAsUTC, type Instant } from '../../common/dates'
import type { AdministrationSlot } from './AdministrationRecord'

/**
 * A late visit gives the evening's doses after midnight, and a carer who stays all night may mark them in the morning. `time` is
 * the wall-clock time since midnight.
 */
export const isOfDayBefore = (slot: AdministrationSlot, time: number, beganDayBefore = false) =>
  (slot === 'evening' || slot === 'night') && time < (beganDayBefore ? 12 : 4) * TIME_HOUR

/** The day whose dose is given on a visit, as its midnight in UTC. An overnight visit gives the doses of the next morning. */
export function dayOfDose(slot: AdministrationSlot, start: Instant, end = start) {
  const time = getCompensatedTimeFromDayStartMs(start)
  if (isOfDayBefore(slot, time)) return getDayAsUTC(getDayAfter(start, -1))
  const isOfMorning = slot === 'morning' || slot === 'am'
  return getDayAsUTC(isOfMorning && time >= 12 * TIME_HOUR ? end : start)
}
