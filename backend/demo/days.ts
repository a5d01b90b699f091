import { TIME_MINUTE } from '../../src/common/constants'
import type { CancellationReason } from '../../src/model/visit/VisitRecord'
import { emptyVisit, endOf, startOf, type StoredVisit, type Visit } from '../visits/Visit'
import type { LogType } from '../../src/model/visit/VisitLogRecord'
import { Crew } from './Crew'
import { chance, type Demo, pick } from './Demo'
import { firstOfMany } from './many'
import { instructionFor } from './series'
import { remarks, type Values } from './values'

/** Single visits that are added to each day. */
const extras: [clock: string, minutes: number, services: number[]][] = [
  ['10:45', 60, [14]],
  ['13:45', 45, [9]],
  ['14:30', 60, [13]],
  ['15:30', 45, [5]],
  ['17:15', 45, [9]],
  ['19:45', 30, [5]],
  ['20:30', 30, [5]],
  ['14:00', 30, [5]],
]

/** A visit that does not repeat; it has a series of its own. */
export function singleVisit(
  demo: Demo,
  client: number | null,
  start: number,
  minutes: number,
  services: number[],
) {
  const { clients, visits } = demo.backend
  const information = clients.table.get(client)?.clientServiceInformation
  const visit: Visit = {
    ...emptyVisit({
      recurrenceId: 0,
      origSlotStart: start,
      slotStartTime: start,
      slotEndTime: start + minutes * TIME_MINUTE,
      duration: minutes,
      preferredCarerId: null,
    }),
    client_id: client,
    services: [...new Set([...services, 11])],
    description: services.length ? instructionFor(demo, services) : null,
    visitTypeId: information?.defaultVisitTypeId ?? null,
    serviceFormId: information?.serviceForm?.id ?? null,
  }
  const { id: recurrenceId } = visits.newSeries(visit)
  return { ...visit, recurrenceInfo: { ...visit.recurrenceInfo, recurrenceId } }
}

/** Adds visits for clients who are at home and have no other visit at about that time. */
export function addExtras(demo: Demo, day: number) {
  const { visits, clients, absences } = demo.backend
  const [start, end] = [demo.at(day, '00:00'), demo.at(day + 1, '00:00')]
  const present = visits.between(start, end)
  const away = absences.between(start, end).map(({ client }) => client)
  const served = clients.table
    .all()
    .filter(({ id, clientServiceInformation: { serviceStartDate, serviceEndDate } }) => {
      return (
        id > 3 &&
        id < 21 &&
        serviceStartDate! < start &&
        (serviceEndDate ?? Infinity) > end &&
        !away.includes(id)
      )
    })
  for (const [place, [clock, minutes, services]] of extras.entries()) {
    const time = demo.at(day, clock)
    const alone = served.filter(({ id }) =>
      present.every(
        (visit) =>
          visit.client_id !== id ||
          endOf(visit) <= time - 15 * TIME_MINUTE ||
          startOf(visit) >= time + (minutes + 15) * TIME_MINUTE,
      ),
    )
    present.push(store(demo, singleVisit(demo, pick(alone, day, place).id, time, minutes, services)))
  }
}

/** The visits of a day that no user has touched: stored ones of the demo, and occurrences that are not stored. */
export function untouchedVisits(demo: Demo, day: number): Visit[] {
  const { visits, absences } = demo.backend
  const [start, end] = [demo.at(day, '00:00'), demo.at(day + 1, '00:00')]
  const away = absences.between(start, end)
  return visits
    .between(start, end)
    .filter((visit) => startOf(visit) >= start && startOf(visit) < end && visit.revisionUserId === null)
    .filter((visit) => (visit.client_id ?? 0) < firstOfMany)
    .filter(
      (visit) =>
        !away.some(
          ({ client, startTime, endTime }) =>
            client === visit.client_id && startTime < endOf(visit) && (endTime ?? Infinity) > startOf(visit),
        ),
    )
    .map((visit) => (isSleepIn(visit) && !visit.features?.length ? { ...visit, features: [sleepIn] } : visit))
}

const isSleepIn = (visit: Visit) => visit.recurrenceInfo.duration > 8 * 60
const sleepIn = { featureType: 'SLEEP_IN', checked: null, wakingHours: null }

export function store(demo: Demo, visit: Visit) {
  const { visits, now } = demo.backend
  const revisionTimestamp = Math.max(visit.revisionTimestamp + 1, Math.min(now(), endOf(visit)))
  return visits.plant({ ...visit, revisionTimestamp })
}

/** Adds the change log of a visit: planned the day before, then reported. */
export function addLog(demo: Demo, visit: StoredVisit) {
  const { visits, people } = demo.backend
  const manager = people.user(demo.account('manager').id)?.uuid ?? ''
  const carer = people.user(visit.nurse_id)?.uuid ?? manager
  const { id: visitId, nurse_id, plannedStartTime, actualStartTime, actualEndTime, cancellation } = visit
  const add = (type: LogType, updatedAt: number | null, authorId: string) => {
    if (updatedAt)
      visits.logs.insert({ visitId, type, updatedAt, authorId, data: { nurse_id, plannedStartTime } })
  }
  add(
    nurse_id === null ? 'VISIT_CREATE' : 'VISIT_CREATE_AND_ASSIGN',
    demo.at(demo.today - 1, '14:10'),
    manager,
  )
  add('VISIT_START', actualStartTime, carer)
  add('VISIT_END', actualEndTime, carer)
  add('VISIT_CANCELLED', cancellation.cancellationTimestamp, carer)
}

/** The visit as reported by its carers: started, or done if it has an end. */
export function documented(
  demo: Demo,
  values: Values,
  visit: Visit,
  start: number,
  end: number | null,
): Visit {
  const { latitude, longitude } = demo.backend.visits.placeOf(visit) ?? { latitude: 0, longitude: 0 }
  const scatter = () => (chance(start, visit.client_id ?? 0) - 0.5) * 0.0004
  const near = latitude ? { lat: latitude + scatter(), lon: longitude + scatter() } : { lat: 0, lon: 0 }
  const reported: Visit = {
    ...visit,
    status: end ? 'OK' : 'STARTED',
    actualStartTime: start,
    actualEndTime: end,
    userStartTime: start,
    userEndTime: end,
    measuredStartTime: start,
    measuredEndTime: end,
    visitLocation: {
      startLocationLat: near.lat,
      startLocationLon: near.lon,
      startLocationAccuracy: near.lat ? 12 : 0,
      endLocationLat: end ? near.lat : 0,
      endLocationLon: end ? near.lon : 0,
      endLocationAccuracy: end && near.lat ? 15 : 0,
    },
    additionalNurseActivities: visit.additionalUsers.map((nurseId) => ({
      id: null,
      nurseId,
      visitId: null,
      status: end ? 'OK' : 'STARTED',
      startTime: start,
      endTime: end,
      billedTime: null,
      revisionUserId: nurseId,
      revisionTimestamp: end ?? start,
      isDeleted: false,
    })),
  }
  if (!end) return reported
  const isNoted = chance(start, visit.client_id ?? 0, 5) < 0.25
  return {
    ...reported,
    notes: isNoted ? demo.say(...pick(remarks, start, visit.client_id ?? 0)) : null,
    features: isSleepIn(visit) ? [{ ...sleepIn, checked: true, wakingHours: '1' }] : visit.features,
    serviceValues: values.of(reported, end - 2 * TIME_MINUTE),
  }
}

export function cancelled(
  demo: Demo,
  visit: Visit,
  reason: CancellationReason,
  notes: string,
  at: number,
): Visit {
  const { id = 0, firstnames = '', lastname = '' } = demo.backend.people.user(visit.nurse_id) ?? {}
  return {
    ...visit,
    status: 'CANCELLED',
    cancellation: {
      cancellationReason: reason,
      cancellationNotes: notes,
      cancellationUserId: { id: id!, firstnames, lastname },
      cancellationTimestamp: at,
    },
  }
}

/** How a visit went: nearly always as planned, give or take some minutes. */
export function past(demo: Demo, values: Values, visit: Visit): Visit {
  const { client_id, plannedStartTime: planned, plannedEndTime } = visit
  if (planned === null || plannedEndTime === null || visit.status === 'CANCELLED' || visit.status === 'OK')
    return visit
  const luck = chance(client_id ?? 0, planned, 1)
  if (luck < 0.04) {
    const reason = pick(
      ['CANCELLED_BY_CLIENT', 'CLIENT_NOT_PRESENT', 'CANCELLED_BY_OTHERS'] as const,
      planned,
      2,
    )
    return cancelled(demo, visit, reason, '', planned - 20 * TIME_MINUTE)
  }
  if (luck < 0.05 && demo.dayOf(planned) < demo.today - 1) return visit
  const start = planned + Math.round((chance(planned, client_id ?? 0, 3) - 0.35) * 16) * TIME_MINUTE
  const minutes = visit.recurrenceInfo.duration * (0.85 + 0.3 * chance(planned, client_id ?? 0, 4))
  return documented(demo, values, visit, start, start + Math.round(minutes) * TIME_MINUTE)
}

export function fillPastDay(demo: Demo, values: Values, day: number) {
  const visits = untouchedVisits(demo, day)
  const crew = new Crew(demo, day, [])
  for (const visit of visits) {
    store(demo, past(demo, values, visit.nurse_id === null ? crew.allocate(visit, true) : visit))
  }
}

/** Plans a day ahead: two thirds of its visits get a carer. */
export function planDay(demo: Demo, day: number) {
  const visits = untouchedVisits(demo, day)
  const crew = new Crew(demo, day, [])
  for (const visit of visits) {
    const { recurrenceId } = visit.recurrenceInfo
    if (visit.nurse_id === null && chance(day, recurrenceId, 6) < 0.68) {
      store(demo, crew.allocate(visit))
    }
  }
}

/** Changes two single visits of next week, which the question about "all following" then names. */
export function changeTwoNextWeek(demo: Demo) {
  const { visits } = demo.backend
  const monday = demo.next(1)
  for (const [later, day] of [monday + 1, monday + 3].entries()) {
    const visit = visits
      .between(demo.at(day, '00:00'), demo.at(day + 1, '00:00'))
      .find(
        ({ client_id, recurrenceInfo }) =>
          client_id === 16 && recurrenceInfo.origSlotStart === demo.at(day, '13:30'),
      )!
    const slotStartTime = visit.recurrenceInfo.origSlotStart + (later + 1) * 30 * TIME_MINUTE
    const slot = { slotStartTime, slotEndTime: slotStartTime + 45 * TIME_MINUTE, duration: 45 }
    const recurrenceInfo = { ...visit.recurrenceInfo, ...slot }
    const description = demo.say('Lunch at the day centre first.', 'Ensin lounas päiväkeskuksessa.')
    store(demo, { ...visit, ...withoutCarers, recurrenceInfo, description })
  }
}

const withoutCarers = { nurse_id: null, additionalUsers: [], plannedStartTime: null, plannedEndTime: null }
