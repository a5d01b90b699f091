import { TIME_DAY } from '../../src/common/constants'
import type { WorkDataRecord } from '../../src/model/combined/WorkDataRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import { illegal } from '../refusal'
import { planning as planners } from '../roles'
import { dayOf, startOfDay } from '../zone'
import { countsSince } from '../visits/familiarity'
import { startOf } from '../visits/Visit'
import { rangeOf } from '../wire'

const daysCounted = 90
/** Boards ask for some weeks at most; a range of thousands of years would keep the back end busy for minutes. */
const longestRange = 400 * TIME_DAY

/** What the cells of a week show: a big organisation's whole records would be too much for one answer. */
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

/** Everything that the planning board shows of its days. */
export function planning({ route, store, visits, workTime, absences, organisation, now }: Backend) {
  /** Reads day by day, so that others get their turn. The board's poll tells what changes meanwhile, as it does later. */
  function* dataOf<T>(
    [start, end]: [start: number, end: number],
    shown: (visit: VisitRecord) => T,
  ): Generator<void, WorkDataRecord<T>> {
    if (end - start > longestRange) throw illegal('The range cannot be shown')
    const { zone } = organisation
    const seriesChanged = visits.seriesChangedBefore(end)
    const found = new Map<number | string, VisitRecord>()
    for (let from = start; from < end;) {
      const to = Math.min(end, startOfDay(dayOf(from, zone) + 1, zone))
      const ofDay = visits.between(from, to).filter((visit) => from === start || startOf(visit) >= from)
      for (const visit of visits.records(ofDay)) {
        const { recurrenceId, origSlotStart } = visit.recurrenceInfo
        const occurrence = `${recurrenceId}/${origSlotStart}`
        // A moment ago, nobody had touched it.
        if (visit.id !== null) found.delete(occurrence)
        found.set(visit.id ?? occurrence, visit)
      }
      yield
      from = to
    }
    const list = [...found.values()]
    const clients = new Set(list.map((visit) => visit.client_id))
    const since = startOfDay(dayOf(now(), zone) - daysCounted, zone)
    return {
      workSlots: workTime.slotsBetween(start, end),
      visits: list.map(shown),
      visitCounts: countsSince(store, since).filter(({ clientId }) => clients.has(clientId)),
      absences: absences.between(start, end).filter(({ nurseId }) => nurseId),
      seriesChanged,
    }
  }

  const path = 'api/v3/workDataRange'
  route('GET', `${path}/:start/:end`, planners, ({ params }) => dataOf(rangeOf(params), (visit) => visit))
  route('GET', `${path}/partial/:start/:end`, planners, ({ params }) => dataOf(rangeOf(params), partOf))
}
