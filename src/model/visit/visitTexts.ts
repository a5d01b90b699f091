import { now } from '../../common/clock'
import { t, tKey } from '../../common/texts'
import { EVisitStatusNotStarted } from './constants'

/** The name of a visit's status. A visit without a carer is always "unassigned". */
export function translateVisitStatus(
  status: string,
  plannedStart: number | null | undefined,
  carerId: number | string | null | undefined,
) {
  if (!carerId) return t('visits.status unassigned')
  if (status === EVisitStatusNotStarted && plannedStart && plannedStart > now())
    return t('visits.status upcoming')
  return tKey(`visits.status${status}`)
}

export const getVisitCancellationReasonString = (reason?: string | null) =>
  reason ? tKey(`visits.cancellation.cancellationReason.${reason}`) : ''
