import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import { scopeOf } from '../reports/scope'
import { office, planning } from '../roles'
import { teamLimits } from '../teamLimits'
import { carersOf, emptyVisit, startOf, type Slot } from '../visits/Visit'
import { rangeOf } from '../wire'

/** What leaves the system as files and on paper. */
export function exports(backend: Backend) {
  const { route, clients, people, visits } = backend

  route('GET', 'api/v1/export/clientcsvdata', office, ({ person }) => {
    const { seesClient } = teamLimits(backend, person)
    return clients.all().filter(({ id }) => seesClient(id))
  })
  route('GET', 'api/v1/export/nursecsvdata', office, ({ person }) => {
    const { seesCarer } = teamLimits(backend, person)
    return people.carers().filter(({ id }) => seesCarer(id!))
  })

  /** A carer's sheet keeps the time of a visit to another team's client: the carer is not free then. */
  function withoutClient(visit: VisitRecord) {
    const { id, nurse_id, additionalUsers, requiredUsers, plannedStartTime, plannedEndTime, status } = visit
    const { recurrence, ...slot } = visit.recurrenceInfo
    const kept = { id, nurse_id, additionalUsers, requiredUsers, plannedStartTime, plannedEndTime, status }
    return { ...emptyVisit(slot as Slot), ...kept }
  }

  route('GET', 'api/v2/reports/roster/:start/:end', planning, (call) => {
    const [start, end] = rangeOf(call.params)
    const { mayName, includes } = scopeOf(backend, call, 'carer')
    const found = visits
      .storedBetween(start, end)
      .filter((visit) => startOf(visit) >= start && carersOf(visit).some(includes))
    return visits.records(found).map((visit) => ({
      ...(!visit.client_id || mayName('client', visit.client_id) ? visit : withoutClient(visit)),
      nurse_id: visit.nurse_id && mayName('carer', visit.nurse_id) ? visit.nurse_id : null,
      additionalUsers: visit.additionalUsers.filter((id) => mayName('carer', id)),
    }))
  })
}
