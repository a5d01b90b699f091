import { now } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { isInsideAllowedArea } from '../../common/distances'
import { getPropertyCsvValues, getPropertyIntValue, isPropertyEnabled } from '../../common/properties'
import {
  EPropertyAddServicesToVisits,
  EPropertyFilteredServices,
  EPropertyVisitCancellingEnabled,
  EPropertyVisitDistanceVerificationEnabled,
  ESettingsVisitSpecialServiceOnMobile,
} from '../../common/propertyNames'
import type { TextKey } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import {
  EVisitStatusRestarted,
  VisitReportingLongTresholdPercent,
  VisitReportingMediumTreshold,
  VisitReportingMediumTresholdPercent,
  VisitReportingShortTreshold,
  VisitReportingShortTresholdPercent,
} from '../../model/visit/constants'
import type { Service } from '../../model/service/Service'
import type { Visit } from '../../model/visit/Visit'
import type { DevicePosition } from '../../platform/position'

/** Whether the signed-in carer is the visit's main one. */
export const isMine = (visit: Visit) => visit.hasNurse(vl.user.id)

/** A visit can be documented from a day before its start, and any time after it. */
export const isEditingAllowed = (visit: Visit) => (visit.getPlannedStartTime() ?? 0) <= now() + TIME_DAY

/** Whether services and features can only be read. */
export const isReadOnly = (visit: Visit) => !visit.isStarted() || !isMine(visit)

/** The text on the button for the next step; null when there is nothing that this carer can do. */
export function getProcessText(visit: Visit): TextKey | null {
  if (visit.isCancelled() || !isMine(visit) || !isEditingAllowed(visit)) return null
  if (visit.isStarted()) return 'functions.end and save'
  const isTask = visit.isTask()
  if (visit.isComplete()) return isTask ? 'visits.edit event' : 'visits.edit visit'
  return isTask ? 'visits.start event' : 'visits.start visit'
}

export const isOwnClientVisit = (visit: Visit) => visit.isClientVisit() && isMine(visit)

const mayCancel = (visit: Visit) =>
  isOwnClientVisit(visit) && !!isPropertyEnabled(EPropertyVisitCancellingEnabled)

/** A visit that was done once can no longer be cancelled. */
export const canCancel = (visit: Visit) =>
  mayCancel(visit) &&
  !visit.isCancelled() &&
  !visit.isComplete() &&
  visit.get('status') !== EVisitStatusRestarted

export const canUncancel = (visit: Visit) => mayCancel(visit) && visit.isCancelled()

export const canAddServices = (visit: Visit) =>
  isOwnClientVisit(visit) &&
  !!isPropertyEnabled(EPropertyAddServicesToVisits) &&
  !visit.isComplete() &&
  !visit.isCancelled()

/** The services in the catalogue that can be added to a visit. */
export function getServicesToAdd(visit: Visit, catalogue: Iterable<Service>) {
  const filtered = getPropertyCsvValues(EPropertyFilteredServices)
  return [...catalogue].filter(({ id }) => !visit.hasService(id!) && !filtered.includes(String(id)))
}

/** The service that every visit has on the phone, whatever was planned. */
export const getSpecialServiceId = () => getPropertyIntValue(ESettingsVisitSpecialServiceOnMobile)

/** Whether a visit was so much shorter than planned that the carer must confirm it. Both times are in minutes. */
export function isShortVisit(reported: number, planned: number) {
  const percent =
    planned <= VisitReportingShortTreshold
      ? VisitReportingShortTresholdPercent
      : planned <= VisitReportingMediumTreshold
        ? VisitReportingMediumTresholdPercent
        : VisitReportingLongTresholdPercent
  return (reported / planned) * 100 < percent
}

export type VisitMoment = 'start' | 'end'

/** Whether the carer's position must be checked before this start or end is recorded. */
export function isLocationCheckNeeded(
  visit: Visit,
  client: Client | null,
  moment: VisitMoment,
  position: DevicePosition | null,
) {
  if (!vl.phoneApp || !isPropertyEnabled(EPropertyVisitDistanceVerificationEnabled)) return false
  if (moment === 'start' ? visit.hasStartLocation() : visit.hasEndLocation()) return false
  const { lat, lng } = visit.getLocation(client)
  if (!lat && !lng) return false
  if (!position) return true
  const { latitude, longitude, accuracy } = position.coords
  return !isInsideAllowedArea(lat, lng, latitude, longitude, accuracy)
}
