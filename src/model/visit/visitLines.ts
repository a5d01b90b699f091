import { getShortTimeString, getShortTimeStringFromTimestamp } from '../../common/dates'
import { localizedName } from '../../common/localizedName'
import { placeLine } from '../address/addressLine'
import type { Client } from '../client/Client'
import { EVisitStatusCancelled, EVisitStatusNotStarted, EVisitStatusOk, isStartedStatus } from './constants'
import type { Visit } from './Visit'
import type { VisitStatus } from './VisitRecord'

/** The state that colours a visit on the screen. Its element takes it as `data-visit-look`. */
export function getVisitLook(status: VisitStatus) {
  if (status === EVisitStatusOk) return 'complete'
  if (isStartedStatus(status)) return 'started'
  return status === EVisitStatusCancelled ? 'cancelled' : undefined
}

/**
 * The planned times ("09:15 - 10:00"), and beside them the planned duration ("45 min") or, once the carer has begun, the reported
 * times ("09:21 - "). Null without planned times.
 */
export function getVisitTimes(visit: Visit, carerId: number | null) {
  const [start, end] = [visit.getPlannedStartTime(), visit.getPlannedEndTime()]
  if (start == null || end == null) return null
  const [began, ended] = [visit.getActualStartTime(carerId), visit.getActualEndTime(carerId)]
  const reported = `${began ? `${getShortTimeString(began)} - ` : ''}${ended ? getShortTimeString(ended) : ''}`
  const isNotStarted = visit.getStatus(carerId) === EVisitStatusNotStarted
  return {
    planned: `${getShortTimeString(start)} - ${getShortTimeString(end)}`,
    addition: isNotStarted ? getShortTimeStringFromTimestamp(end - start, true) : reported,
  }
}

/** Where the carer has to go: the visit's own location, or else the client's home. */
export function getVisitAddress(visit: Visit, client: Client | null | undefined) {
  const place = visit.get('taskType.visitPlannedLocation')
  if (!place) return client?.getFullLocalizedAddress() ?? ''
  const name = localizedName(place.nameFI, place.nameEN)
  const address = [place.addressRoad, place.addressPostOffice].filter(Boolean).join(', ')
  return [address, name && `(${name})`].filter(Boolean).join(' ')
}

/** The address of a carer task, without the name of the place. */
export const getTaskAddress = (task: Visit) => placeLine(task.get('taskType.visitPlannedLocation'))
