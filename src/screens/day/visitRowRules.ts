import { TIME_MINUTE } from '../../common/constants'
import { compareDays, getShortDateString } from '../../common/dates'
import { isIOS } from '../../common/isMobile'
import { getPropertyIntValue, isPropertyEnabled } from '../../common/properties'
import { sameId } from '../../common/sameId'
import type { Client } from '../../model/client/Client'
import {
  EServiceElementStatusValueOk,
  EServiceElementStatusValueProcessing,
} from '../../model/service/constants'
import type { Service } from '../../model/service/Service'
import { ESettingsVisitLateAlarmTreshold, EPropertyClientNotesEnabled } from '../../common/propertyNames'
import { EVisitStatusNotStarted, EVisitStatusOk } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { getVisitAddress, getVisitTimes } from '../../model/visit/visitLines'
import type { VisitStatus } from '../../model/visit/VisitRecord'
import { mapAddress } from '../../platform/maps'

type CarerId = number | null

/** The times of a row. Those on another day than the list's begin with their date. */
export function getRowTimes(visit: Visit, carerId: CarerId, selectedDate: Date) {
  const times = getVisitTimes(visit, carerId)
  const dated = (time: number | null | undefined, text: string) =>
    time == null || compareDays(time, selectedDate) ? text : `(${getShortDateString(time)}) ${text}`
  return {
    planned: times && dated(visit.getPlannedStartTime(), times.planned),
    addition: times && dated(visit.getActualStartTime(carerId), times.addition),
  }
}

/** Whether the carer should have begun this visit by now. */
export function isLate(visit: Visit, carerId: CarerId, time: number) {
  const start = visit.getPlannedStartTime()
  if (start == null || visit.isTask() || visit.getStatus(carerId) !== EVisitStatusNotStarted) return false
  return time > start + (getPropertyIntValue(ESettingsVisitLateAlarmTreshold) ?? 15) * TIME_MINUTE
}

/** What external systems report about the visit's services, except for "OK": "PROCESSING", or what went wrong. */
export function getServiceStates(visit: Visit, services: Service[]) {
  const values = visit.get('serviceValues') ?? []
  return services
    .flatMap((service) => service.getStatusElements())
    .map(({ id }) => values.find(({ serviceElementId }) => sameId(serviceElementId, id))?.value)
    .filter((state) => state != null && state !== '' && state !== EServiceElementStatusValueOk)
}

export function clientHasActiveNotes(client: Client | undefined) {
  if (!client || !isPropertyEnabled(EPropertyClientNotesEnabled)) return false
  return client.getNotes().some((note) => !note.isDismissed())
}

/** The sign at the right of a row: the most important one that applies. */
export function getAccessory(facts: {
  serviceStates: unknown[]
  isUnsent: boolean
  hasNotes: boolean
  status: VisitStatus
}) {
  if (facts.serviceStates.some((state) => state !== EServiceElementStatusValueProcessing)) return 'error'
  if (facts.isUnsent) return 'unsent'
  if (facts.serviceStates.length) return 'processing'
  if (facts.hasNotes) return 'note'
  return facts.status === EVisitStatusOk ? 'complete' : 'open'
}

export type Accessory = ReturnType<typeof getAccessory>

/** A link to the visit in the phone's map app; null when it isn't known where the visit is. */
export function getMapLink(visit: Visit, client: Client | undefined) {
  const { lat, lng } = visit.getLocation(client)
  const address = getVisitAddress(visit, client)
  if (lat && lng) return mapAddress(`q=${lat},${lng}`, isIOS())
  return address ? mapAddress(`daddr=${encodeURIComponent(address)}`, isIOS()) : null
}

/** The address to which a carer's changes to this visit are saved. Additional carers have a record of their own. */
export function getSaveAddress(visit: Visit, carerId: CarerId) {
  const activity = visit.getActivityOf(carerId)
  return activity ? activity.url() : visit.url()
}
