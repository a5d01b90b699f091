import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import { scopeOf, teamLimits } from '../reports/scope'
import { office, planning } from '../roles'
import { carersOf, emptyVisit, startOf, type Slot, type Visit } from '../visits/Visit'
import { dayFrom } from '../wire'
import { startOfDay } from '../zone'

/** Data that leaves the system in files and on paper. */
export function exports(backend: Backend) {
  const { route, clients, people, visits, workTime, organisation } = backend

  route('GET', 'api/v1/export/clientcsvdata', office, ({ person }) => {
    const { seesClient } = teamLimits(backend, person)
    return clients.all().filter(({ id }) => seesClient(id))
  })
  route('GET', 'api/v1/export/nursecsvdata', office, ({ person }) => {
    const { seesCarer } = teamLimits(backend, person)
    return people.carers().filter(({ id }) => seesCarer(id!))
  })

  /** Keeps only the time of a visit to another team's client, because the carer isn't free then. */
  function withoutClient(visit: VisitRecord) {
    const { id, nurse_id, additionalUsers, requiredUsers, plannedStartTime, plannedEndTime, status } = visit
    const { recurrence, ...slot } = visit.recurrenceInfo
    const kept = { id, nurse_id, additionalUsers, requiredUsers, plannedStartTime, plannedEndTime, status }
    return { ...emptyVisit(slot as Slot), ...kept }
  }

  /** A carer's sheet lists the visits of the shifts that begin on its day: a night carer has no other sheet after midnight. */
  route('GET', 'api/v2/reports/roster/:start/:end', planning, (call) => {
    const midnight = (day: unknown) => startOfDay(dayFrom(day, organisation.zone)!, organisation.zone)
    const [start, end] = [midnight(call.params.start), midnight(call.params.end)]
    const { mayName, includes } = scopeOf(backend, call, 'carer')
    const shifts = workTime
      .slotsBetween(start, end)
      .toSorted((one, other) => one.slotStartTime - other.slotStartTime)
    const isOnSheetOf = (id: number, time: number) => {
      const shift = shifts.find(
        ({ nurseId, slotStartTime, slotEndTime }) =>
          nurseId === id && slotStartTime <= time && slotEndTime > time,
      )
      const begin = shift?.slotStartTime ?? time
      return begin >= start && begin < end
    }
    const sheetsOf = (visit: Visit) =>
      carersOf(visit).filter((id) => includes(id) && isOnSheetOf(id, startOf(visit)))
    const found = visits
      .storedBetween(start, Math.max(end, ...shifts.map(({ slotEndTime }) => slotEndTime)))
      .filter((visit) => sheetsOf(visit).length)
    return visits.records(found).map((visit, place) => ({
      ...(!visit.client_id || mayName('client', visit.client_id) ? visit : withoutClient(visit)),
      nurse_id: visit.nurse_id && mayName('carer', visit.nurse_id) ? visit.nurse_id : null,
      additionalUsers: visit.additionalUsers.filter((id) => mayName('carer', id)),
      sheetsOf: sheetsOf(found[place]!),
    }))
  })
}
