import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import { planning as planners } from '../roles'
import { dayOf, startOfDay } from '../zone'
import { rangeOf } from '../wire'

const daysCounted = 90

/** What the cells of a week draw: whole records of a big organisation would be too much for one answer. */
function partOf(visit: VisitRecord) {
  const { recurrence, ...recurrenceInfo } = visit.recurrenceInfo
  return {
    id: visit.id,
    client_id: visit.client_id,
    nurse_id: visit.nurse_id,
    additionalUsers: visit.additionalUsers,
    requiredUsers: visit.requiredUsers,
    requiredCompliances: visit.requiredCompliances,
    plannedStartTime: visit.plannedStartTime,
    plannedEndTime: visit.plannedEndTime,
    actualStartTime: visit.actualStartTime,
    actualEndTime: visit.actualEndTime,
    status: visit.status,
    taskType: visit.taskType,
    verificationError: visit.verificationError,
    additionalNurseActivities: visit.additionalNurseActivities,
    revisionTimestamp: visit.revisionTimestamp,
    recurrenceInfo,
  }
}

/** Everything that the planning board draws of its days. */
export function planning({ route, visits, workTime, absences, organisation, now }: Backend) {
  function dataOf(start: number, end: number) {
    const found = visits.between(start, end)
    const clients = new Set(found.map((visit) => visit.client_id))
    const { zone } = organisation
    const since = startOfDay(dayOf(now(), zone) - daysCounted, zone)
    return {
      workSlots: workTime.slotsBetween(start, end),
      visits: visits.records(found),
      visitCounts: visits.countsSince(since).filter(({ clientId }) => clients.has(clientId)),
      absences: absences.between(start, end).filter(({ nurseId }) => nurseId),
      // From here on the poll tells what is new.
      seriesChanged: visits.seriesChangedBefore(end),
    }
  }

  route('GET', 'api/v3/workDataRange/:start/:end', planners, ({ params }) => dataOf(...rangeOf(params)))
  route('GET', 'api/v3/workDataRange/partial/:start/:end', planners, ({ params }) => {
    const data = dataOf(...rangeOf(params))
    return { ...data, visits: data.visits.map(partOf) }
  })
}
