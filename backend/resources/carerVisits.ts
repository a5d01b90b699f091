import { isDeepStrictEqual } from 'node:util'
import type { Backend, Person } from '../backend'
import { emptyClient } from '../clients'
import { forbidden, illegal, Refusal } from '../refusal'
import { carer, office } from '../roles'
import { type Body, idFrom, recordFrom, text } from '../wire'
import { CarerDrafts } from '../visits/CarerDrafts'
import { checkNewOverlaps } from '../visits/checks'
import { createTask, createVisit } from '../visits/officeSaves'
import { saveActivity } from '../visits/queuedSaves'
import { activitiesOf, carersOf, withCarers } from '../visits/Visit'

/** What carers plan for themselves, and what additional carers report. */
export function carerVisits(backend: Backend) {
  const { route, store, visits, clients, people, teamMembers, organisation } = backend
  const drafts = new CarerDrafts(store, visits)

  /** Carers plan only for themselves, and can't set the billable time. */
  const ofOneself = (sent: Body): Body => ({ ...sent, additionalUsers: [], billableTime: null })

  route('POST', 'visits/task', [...office, ...carer], ({ body, person }) => {
    const isCarer = person.role === 'ROLE_CARER'
    const sent = recordFrom<Body>(body)
    if (isCarer && idFrom(sent.nurse_id) !== person.id) throw forbidden()
    const task = { ...(isCarer ? ofOneself(sent) : sent), id: null }
    return visits.record(drafts.plan(sent, person, () => createTask(visits, task, person)))
  })

  /** The signed-in carer takes over the visit from the carer whose day is shown. */
  route('POST', 'api/v2/visits/assignToSelf', carer, ({ body, person }) => {
    const { visitId, carerId } = recordFrom<Record<'visitId' | 'carerId', unknown>>(body)
    const visit = visits.known(idFrom(visitId))
    const from = idFrom(carerId)
    const carers = carersOf(visit)
    if (from === null || !carers.includes(from)) {
      if (carers.includes(person.id)) return
      throw new Refusal(400, 2007, 'The visit has already been assigned to another carer')
    }
    if (from === person.id) return
    const { status } = activitiesOf(visit).find(({ nurseId }) => nurseId === from) ?? visit
    if (status !== 'NOT_STARTED' || visit.status === 'CANCELLED') {
      throw new Refusal(400, 2008, 'The visit has already been started')
    }
    // A carer who is already on the visit keeps the better place.
    const next = withCarers(
      visit,
      carers.map((id) => (id === from ? person.id : id)),
    )
    checkNewOverlaps(visits, next, visit)
    visits.save(next, visit, person)
  })

  route('PUT', 'api/v1/visits/assignToCarer/:id', carer, ({ params, body, person }) => {
    const visit = visits.known(idFrom(params.id))
    if (visit.nurse_id !== person.id || !organisation.isOn('demo')) throw forbidden()
    const nurseId = idFrom(recordFrom<Body>(body).nurse_id)
    if (!people.carer(nurseId)?.enabled) throw illegal('There is no such carer, or it is archived')
    return visits.record(visits.save(withCarers(visit, [nurseId, ...visit.additionalUsers]), visit, person))
  })

  const create = (clientId: number, sent: Body, person: Person, newClientId?: number) => {
    const nurseId = idFrom(sent.nurse_id)
    if (nurseId !== null && nurseId !== person.id) throw forbidden()
    const own = { ...ofOneself(sent), id: null, client_id: clientId, recurrenceInfo: {} }
    const visit = drafts.plan(sent, person, () => createVisit(visits, own, person), newClientId)
    return { visit: visits.record(visit), client: clients.get(clientId) }
  }

  route('POST', 'visits/createVisitAndSlotForClientId/:clientId', carer, ({ params, body, person }) =>
    create(clients.known(idFrom(params.clientId)).id, recordFrom<Body>(body), person),
  )

  /** The new client joins the carer's teams. */
  route('POST', 'visits/createClientAndVisitAndSlot', carer, ({ body, person }) => {
    const sent = recordFrom<Body>(body)
    const { firstnames, lastname } = recordFrom<Body>(sent.newClientInfo)
    const names = { firstnames: text(firstnames).trim(), lastname: text(lastname).trim() }
    if (!names.firstnames || !names.lastname) throw illegal('The client needs both names')
    const draft = drafts.find(sent, person)
    const known = clients.table.get(draft?.newClientId)
    if (known && !isDeepStrictEqual(draft!.sent.newClientInfo, sent.newClientInfo))
      clients.table.update({ ...known, ...names })
    const { id } = known ?? clients.table.insert({ ...emptyClient(), ...names })
    if (!known) teamMembers.setTeams('client', id, teamMembers.teamsOf('carer', person.id))
    return create(id, sent, person, id)
  })

  route('PUT', 'api/v1/additionalNurseActivity/:id', carer, ({ params, body, person }) => {
    const sent = recordFrom<Body>(body)
    const id = idFrom(params.id)
    // The ids of a visit's activities begin with the visit's id.
    const visitId = idFrom(sent.visitId) ?? Math.floor((id ?? 0) / 1000)
    return saveActivity(visits, visitId, { ...sent, id }, person)
  })
  route('POST', 'api/v1/additionalNurseActivity', carer, ({ body, person }) => {
    const sent = recordFrom<Body>(body)
    const visitId = idFrom(sent.visitId)
    if (visitId === null) throw illegal('The visit is missing')
    return saveActivity(visits, visitId, { ...sent, id: null }, person)
  })
}
