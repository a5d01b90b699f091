import { TIME_MINUTE } from '../../common/constants'
import { getDateStart } from '../../common/dates'
import { getPropertyIntValue } from '../../common/properties'
import { ESettingsVisitLateAlarmTreshold } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { isStartedStatus } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'

export type BoxState = 'planned' | 'late' | 'started' | 'ok' | 'cancelled'

/** Minutes after the planned start. */
const usualTolerance = 15

/** The state that a visit's colour shows in a carer's row, or without a carer the visit's own state. */
export function getBoxState(visit: Visit, carerId: number | null, time: number): BoxState {
  const status = visit.getStatus(carerId)
  if (status === 'OK') return 'ok'
  if (status === 'CANCELLED') return 'cancelled'
  if (isStartedStatus(status)) return 'started'
  const start = visit.getStartTime()
  const tolerance = getPropertyIntValue(ESettingsVisitLateAlarmTreshold) ?? usualTolerance
  const isLate = visit.isClientVisit() && start != null && time > start + tolerance * TIME_MINUTE
  return isLate ? 'late' : 'planned'
}

const stateTexts = {
  late: 'visits.late',
  started: 'visits.statusSTARTED',
  ok: 'visits.statusOK',
  cancelled: 'visits.statusCANCELLED',
} as const

/** The state in a word; empty for a visit that is only planned. */
export const getStateText = (state: BoxState) => (state === 'planned' ? '' : t(stateTexts[state]))

/** Whether the visit can only be looked at: it has begun, is a task, or its day is over. */
export function isReadOnlyVisit(visit: Visit, time: number) {
  const slotEnd = visit.get('recurrenceInfo.slotEndTime')
  return (
    !visit.isNotStartedByAnyone() ||
    !visit.isClientVisit() ||
    slotEnd == null ||
    slotEnd <= getDateStart(time).getTime()
  )
}

interface Surroundings {
  /** The carer whose row the visit is in; null for the unfilled visits, where the main carer counts. */
  carerId: number | null
  isWorkingBetween: (carerId: number, start: number, end: number) => boolean
  time: number
}

/** What is wrong with a client visit, in words. When it is late, its colour says so as well. */
export function getWarnings(visit: Visit, { carerId, isWorkingBetween, time }: Surroundings): string[] {
  if (!visit.isClientVisit()) return []
  const warnings: string[] = []
  const [start, end, main] = [visit.getPlannedStartTime(), visit.getPlannedEndTime(), visit.getCarerId()]
  if (main != null && start && end) {
    if (!isWorkingBetween(carerId ?? main, start, end)) warnings.push(t('visits.nurseNotWorking'))
    const [slotStart, slotEnd] = [visit.getSlotStartTime(), visit.getSlotEndTime()]
    if ((slotStart && start < slotStart) || (slotEnd && end > slotEnd))
      warnings.push(t('visits.visitOffSchedule'))
  }
  if (visit.getVerificationError()) warnings.push(t('visits.verification error'))
  if ([main, ...visit.getAdditionalUsers()].some((id) => visit.getObjections(id).includes('unwanted')))
    warnings.push(t('visits.visitOnUnwantedNurse'))
  if (main != null && visit.getObjections(main).includes('uncertified'))
    warnings.push(t('visits.nurseHasNoRequiredCompliance'))
  if (getBoxState(visit, carerId, time) === 'late') warnings.push(t('visits.visitShouldHaveStarted'))
  return warnings
}
