import { TIME_MINUTE } from '../../common/constants'
import { getShortTimeString } from '../../common/dates'
import { t } from '../../common/texts'
import { EVisitStatusNotStarted } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'

/** How many minutes later the visit may start, and between which times: "Starts: 08:00 - 08:30". */
export function getFlexibleStart(visit: Visit) {
  const slotStart = visit.getSlotStartTime()
  const slotEnd = visit.get('recurrenceInfo.slotEndTime')
  const duration = (visit.get('recurrenceInfo.duration') ?? 0) * TIME_MINUTE
  const flexibility = slotEnd && slotStart ? slotEnd - slotStart - duration : 0
  const start = visit.getPlannedStartTime()
  return {
    minutes: flexibility / TIME_MINUTE,
    range:
      flexibility > 0 && start
        ? `${t('form.schedule.starts')}: ${getShortTimeString(start)} - ${getShortTimeString(start + flexibility)}`
        : null,
  }
}

/**
 * Whether a carer can take this visit from the one whose day is shown. Not if it is the carer's own already, or if both help
 * there.
 */
export function canBeTaken(visit: Visit, carerId: number | null, shownCarerId: number) {
  const others = visit.getAdditionalUsers()
  const isShared = visit.hasNurse(carerId) || (others.includes(carerId!) && others.includes(shownCarerId))
  return visit.get('status') === EVisitStatusNotStarted && !isShared
}

/** "tel:+358400000001"; a space becomes %20. */
export const telephoneLink = (number: string) => `tel:${encodeURIComponent(number).replaceAll('%2B', '+')}`
