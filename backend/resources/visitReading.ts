import type { FeedPages } from '../../src/model/message/findFeedPages'
import type { VisitLogRecord } from '../../src/model/visit/VisitLogRecord'
import { noLocation } from '../../src/model/visit/visitDefaults'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend, Call, Person } from '../backend'
import { pageOf } from '../pages'
import { forbidden, illegal, unknown } from '../refusal'
import { all, contact, office, staff } from '../roles'
import { dayOf, startOfDay } from '../zone'
import { idFrom, momentFrom, rangeOf } from '../wire'
import { countsSince } from '../visits/familiarity'
import { carersOf, type Visit } from '../visits/Visit'
import { ofDay } from '../visits/visitTables'

/** Visits one by one, by range or in pages, and their change logs. */
export function visitReading({
  route,
  store,
  visits,
  clients,
  people,
  teamMembers,
  diary,
  organisation,
  now,
}: Backend) {
  /** Contacts aren't shown where carers have been. */
  const recordsFor = (person: Person, found: Visit[]): VisitRecord[] =>
    person.role === 'ROLE_CONTACT'
      ? visits
          .records(found)
          .map((visit) => ({ ...visit, visitLocation: noLocation(), verificationError: null }))
      : visits.records(found)

  for (const path of ['visits/:id', 'api/v2/visits/:id']) {
    route('GET', path, [...staff, ...contact], ({ params, person }) => {
      const visit = visits.known(idFrom(params.id))
      if (!clients.isReadable(person, visit.client_id)) throw forbidden()
      return recordsFor(person, [visit])[0]!
    })
  }

  /** The phone's day or, in pages with the newest first, the carer's diary. */
  route('GET', 'visits/rangeForNurse/:carerId/:start/:end', staff, ({ params, query }) => {
    const range = [people.known(params.carerId), ...rangeOf(params)] as const
    if (query.page === undefined) return visits.records(visits.dayOf(...range))
    return visits.records(visits.whole(pageOf(visits.newest(...ofDay(...range)), query)))
  })
  route('GET', 'visits/rangeAll/:start/:end', office, ({ params }) =>
    visits.records(visits.between(...rangeOf(params))),
  )
  route('GET', 'visits/rangeForClientTeam/:teamId/:start/:end', office, ({ params }) => {
    const members = teamMembers.membersOf('client', idFrom(params.teamId)!)
    return visits.records(
      visits.between(...rangeOf(params)).filter((visit) => members.includes(visit.client_id ?? 0)),
    )
  })
  /** Visits without a carer count if the client is in the team, because the team's carers may get them. */
  route('GET', 'visits/rangeForNurseTeam/:teamId/:start/:end', office, ({ params }) => {
    const teamId = idFrom(params.teamId)!
    const [carers, members] = [
      teamMembers.membersOf('carer', teamId),
      teamMembers.membersOf('client', teamId),
    ]
    return visits.records(
      visits
        .between(...rangeOf(params))
        .filter((visit) =>
          visit.nurse_id === null
            ? members.includes(visit.client_id ?? 0)
            : carersOf(visit).some((id) => carers.includes(id)),
        ),
    )
  })

  /** Leaves out `serviceValues` if the sender doesn't want them. */
  function asAsked(found: Visit[], { query, person }: Call): VisitRecord[] {
    const records = recordsFor(person, found)
    return query.includeServiceValues === 'false'
      ? records.map(({ serviceValues, ...visit }) => visit)
      : records
  }

  route('GET', 'api/v2/visits/client/:clientId/:start/:end', all, (call) => {
    const { params, person } = call
    const client = clients.readable(person, idFrom(params.clientId))
    const found = visits
      .between(...rangeOf(params), new Set([client.id]))
      .filter((visit) => visit.client_id === client.id)
    return asAsked(found, call)
  })
  route('GET', 'api/v2/visits/client/:start/:end', all, (call) => {
    const { params, person } = call
    const own = staff.includes(person.role) ? undefined : new Set(people.clientsOf(person.id))
    const found = visits.between(...rangeOf(params), own).filter((visit) => visit.client_id)
    return asAsked(found, call)
  })

  /** The client's visits that were planned to begin in a range, newest first. */
  const plannedOf = ({ params, person }: Call) => {
    const client = clients.readable(person, idFrom(params.clientId))
    const condition = 'client = ? and plannedStart >= ? and plannedStart < ?'
    return visits.newest(condition, client.id, ...rangeOf(params))
  }

  route('GET', 'visits/range/:clientId/:start/:end', all, (call) =>
    asAsked(visits.whole(pageOf(plannedOf(call), call.query)), call),
  )
  route('GET', 'visits/range/:clientId/:start/:end/forService/:serviceId', all, (call) => {
    const serviceId = idFrom(call.params.serviceId)!
    return asAsked(
      visits.whole(plannedOf(call)).filter((visit) => visit.services.includes(serviceId)),
      call,
    )
  })

  /** The numbers of the pages that hold a visit and the messages of its time. */
  route('GET', 'combined/pageFor/:clientId/:visitId/:start/:end', all, (call): FeedPages => {
    const limit = Number(call.query.limit ?? 10)
    if (!Number.isInteger(limit) || limit < 1) throw illegal('A page needs a length')
    const found = plannedOf(call)
    const place = found.findIndex((visit) => visit.id === idFrom(call.params.visitId))
    if (place < 0) throw unknown(2019, 'There is no such visit')
    const messages = diary.of(idFrom(call.params.clientId)!, ...rangeOf(call.params))
    const newer = messages.filter((message) => message.timestamp > found[place]!.start).length
    return { visit: Math.floor(place / limit), messages: Math.floor(newer / limit) }
  })

  route('GET', 'visits/visitCounts/:start/:clientId', staff, ({ params }) => {
    const clientId = idFrom(params.clientId)
    return clientId === null ? [] : countsSince(store, momentFrom(params.start), clientId)
  })

  route('GET', 'api/v2/visits/:id/logs', staff, ({ params }): { docs: VisitLogRecord[] } => {
    const { zone } = organisation
    const since = startOfDay(dayOf(now(), zone) - 30, zone)
    const docs = visits.logs
      .where('visitId = ?', idFrom(params.id))
      .filter((entry) => entry.updatedAt >= since)
    return {
      docs: docs
        .toSorted((one, other) => other.updatedAt - one.updatedAt || other.id - one.id)
        .map(({ visitId, senderId, ...entry }) => entry),
    }
  })
}
