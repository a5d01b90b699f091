import { getDateShortTimeString } from '../../../common/dates'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'

/** When a visit is, and the other one of the two who would meet. */
export function lineOf(visit: Visit, isCarer: boolean) {
  const start = visit.getStartTime()
  const other = isCarer
    ? vl.clientCollection?.findDistinctName(visit.getClientId())
    : vl.nurseCollection?.findDistinctName(visit.getCarerId())
  const time = start == null ? '' : getDateShortTimeString(start)
  return `${time} ${other ?? '-'}`
}
