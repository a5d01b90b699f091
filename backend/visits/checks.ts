import { now } from '../../src/common/clock'
import { illegal, Refusal, unknown } from '../refusal'
import type { Visits } from './Visits'
import { checkTimes } from './plan'
import { carersOf, endOf, isTask, isUntouched, startOf, type Visit } from './Visit'

/** The end of the client's service, if the visit lies after it. */
function serviceEndBefore({ around }: Visits, visit: Visit) {
  const end = around.clients.table.get(visit.client_id)?.clientServiceInformation.serviceEndDate
  return end && startOf(visit) > end ? end : null
}

/** Checks a visit before it is stored: a task needs a carer, a visit its client. */
export function checkVisit(visits: Visits, visit: Visit, before?: Visit) {
  const { around } = visits
  if (isTask(visit) ? visit.nurse_id === null : !around.clients.table.get(visit.client_id)) {
    throw illegal(isTask(visit) ? 'A carer task needs a carer' : 'A visit needs a client')
  }
  checkTimes(visit)
  const wasOpen = before?.nurse_id === null && isUntouched(before)
  // No list has an open visit after the end of the service, but the sender's page may still show it.
  if (wasOpen && visit.nurse_id !== null && serviceEndBefore(visits, before))
    throw unknown(2019, 'This visit is no longer planned')
  const carersBefore = before ? carersOf(before) : []
  for (const id of carersOf(visit).filter((one) => !carersBefore.includes(one))) {
    const carer = around.people.carer(id)
    if (!carer) throw illegal(`There is no carer ${id}`)
    // The sender's page may still offer a carer whom a colleague has just archived.
    if (!carer.enabled && endOf(visit) > now()) throw illegal('The carer is archived')
  }
}

/** For new visits only: the client's service mustn't have ended, and neither the client nor a carer may be absent. */
export function checkPresence(visits: Visits, visit: Visit) {
  const serviceEnd = serviceEndBefore(visits, visit)
  if (serviceEnd) {
    throw new Refusal(400, 2012, "The visit lies after the end of the client's service", [serviceEnd])
  }
  const absences = visits.around.absences
    .between(startOf(visit), endOf(visit))
    .filter(({ client, nurseId }) =>
      client ? client === visit.client_id : carersOf(visit).includes(nurseId!),
    )
  if (!absences.length) return
  const texts = absences.map(({ description, startTime, endTime }) =>
    JSON.stringify({ description, startTime, ...(endTime && { endTime }) }),
  )
  throw new Refusal(400, 2011, 'The visit falls in an absence', texts)
}

/** Refuses a visit that overlaps another visit of one of its carers. */
export function checkOverlaps(visits: Visits, visit: Visit, carers = carersOf(visit)) {
  const clash = visits
    .storedBetween(startOf(visit), endOf(visit))
    .some(
      (other) =>
        other.id !== visit.id &&
        other.status !== 'CANCELLED' &&
        carersOf(other).some((id) => carers.includes(id)),
    )
  if (clash) throw new Refusal(400, 2006, 'The carer already has a visit at that time')
}

/** The same for a changed visit: checks only its new carers, or all of them if the visit has moved. */
export function checkNewOverlaps(visits: Visits, visit: Visit, before: Visit) {
  const isMoved = startOf(visit) !== startOf(before) || endOf(visit) !== endOf(before)
  const carersBefore = carersOf(before)
  const carers = carersOf(visit).filter((id) => isMoved || !carersBefore.includes(id))
  checkOverlaps(visits, visit, carers)
}
