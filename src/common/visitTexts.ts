import { now } from './clock'
import { t, tKey } from './texts'

/** A visit's status in words; without a carer it is unassigned, whatever its status. */
export function translateVisitStatus(
  status: string,
  plannedStart: number | null | undefined,
  carerId: number | string | null | undefined,
) {
  if (!carerId) return t('visits.status unassigned')
  if (status === 'NOT_STARTED' && plannedStart && plannedStart > now()) return t('visits.status upcoming')
  return tKey(`visits.status${status}`)
}

export const getVisitCancellationReasonString = (reason?: string | null) =>
  reason ? tKey(`visits.cancellation.cancellationReason.${reason}`) : ''

/** The key of an hour's price: "07:00:00", "-03:00:00", "24:00:00". */
export const getTimeTypeHourString = (hour: number) =>
  `${hour < 0 ? '-' : ''}${String(Math.abs(hour)).padStart(2, '0')}:00:00`
