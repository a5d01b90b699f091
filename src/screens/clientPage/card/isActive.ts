import { now } from '../../../common/clock'
import { treatAsUTC } from '../../../common/dates'
import type { Medicine } from '../../../model/medicine/Medicine'

/** Whether today is one of the medicine's days, the first and the last too. */
export function isActive(medicine: Medicine) {
  const started = medicine.getStarted()
  return !medicine.isEnded() && (!started || started <= treatAsUTC(now()).getTime())
}
