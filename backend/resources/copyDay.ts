import { TIME_MINUTE } from '../../src/common/constants'
import type { SuggestionRecord } from '../../src/model/visit/AssignmentRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend, Person } from '../backend'
import { teamTable } from '../catalogueTables'
import { unknown } from '../refusal'
import { planning } from '../roles'
import { assignable, daysFrom } from '../visits/assignable'
import { checkOverlaps, checkVisit } from '../visits/checks'
import { allocatedSlots } from '../visits/familiarity'
import { overtaken, release, visitMeant } from '../visits/officeSaves'
import { withSentCarers } from '../visits/plan'
import { BusyTimes, clamp, spanOf, suitability, workingTimes } from '../visits/Roster'
import {
  carersOf,
  endOf,
  isTask,
  isUntouched,
  latestStart,
  startOf,
  type Visit,
  withCarers,
} from '../visits/Visit'
import { type Body, idFrom, instantFrom, listFrom, momentFrom, rangeOf, recordFrom } from '../wire'

/** How far the times of day of two visits may differ. */
const tolerance = 30 * TIME_MINUTE

/** A visit, and the same with the carers and times that it is to get. */
interface Copy {
  visit: Visit
  next: Visit
}
type Range = [start: number, end: number]

/** Gives the visits of a day the carers and times of a similar past day. */
export function copyDay(backend: Backend) {
  const { route, store, visits, people, teamMembers, organisation, now } = backend
  const { visitsOf, openOf, dayAfter, isAlike, onDayOf } = assignable(backend)

  /**
   * When carers are away, or busy with visits that copying can't take off them: events, visits that began the day before,
   * started visits and other teams' clients.
   */
  function fixedTimes(start: number, team: number | null) {
    const busy = new BusyTimes()
    const members = team === null ? null : new Set(teamMembers.membersOf('client', team))
    const end = dayAfter(start, 1)
    for (const visit of visits.storedBetween(start, end)) {
      const isOthers = members && !members.has(visit.client_id ?? 0)
      const isFixed = isTask(visit) || startOf(visit) < start || !isUntouched(visit) || isOthers
      if (visit.status !== 'CANCELLED' && isFixed) busy.addVisit(visit)
    }
    busy.addAbsences(backend, start, dayAfter(end, 1))
    return busy
  }

  /** The open visits of a day, with the carers and times of a past day. No carer gets two visits at the same time. */
  function suggest(open: Visit[], start: number, pastDay: number, team: number | null) {
    const suits = suitability(backend)
    const busy = fixedTimes(start, team)
    const past = visits
      .where('startsAt >= ? and startsAt < ? and carer is not null', pastDay, dayAfter(pastDay, 1))
      .filter((visit) => !isTask(visit))
    return open.flatMap((visit) => {
      const place = past.findIndex(
        (other) =>
          other.client_id === visit.client_id &&
          isAlike(other.recurrenceInfo.origSlotStart, visit.recurrenceInfo.slotStartTime, tolerance),
      )
      const [alike] = place < 0 ? [] : past.splice(place, 1)
      if (!alike) return []
      const { slotStartTime, duration } = visit.recurrenceInfo
      const latest = latestStart(visit.recurrenceInfo)
      const plannedStartTime = clamp(onDayOf(slotStartTime, startOf(alike)), slotStartTime, latest)
      const plannedEndTime = plannedStartTime + duration * TIME_MINUTE
      const span = { start: plannedStartTime, end: plannedEndTime }
      const carers = carersOf(alike).filter((id) => suits(id, visit) && busy.isFree(id, span))
      for (const id of carers) busy.add(id, span)
      return carers.length ? withCarers({ ...visit, plannedStartTime, plannedEndTime }, carers) : []
    })
  }

  route('GET', 'api/v2/visits/matchingDays/:dayStart/:daysBack', planning, function* ({ params, query }) {
    const start = momentFrom(params.dayStart)
    const team = query.team === 'all' ? null : idFrom(query.team)
    const planned = visitsOf(start, dayAfter(start, 1), team === null ? null : [team])
    const open = openOf(planned)
    const limit = Number(query.limit ?? 3)
    const count = alikeCounter(planned, start)
    const days = Array.from({ length: daysFrom(params.daysBack) }, (_, index) => dayAfter(start, -1 - index))
    const found = days
      .map((day) => ({ day, count: count(day) }))
      .filter((one) => one.count > 0)
      .toSorted((one, other) => other.count - one.count)
    const best = found.slice(0, limit)
    // People look for the same day of last week.
    const lastWeek = found.find(({ day }) => day === dayAfter(start, -7))
    if (lastWeek && !best.includes(lastWeek) && best.length > 1) best.splice(-1, 1, lastWeek)
    const matchData: Record<number, VisitRecord[]> = {}
    for (const { day } of best) {
      yield
      matchData[day] = visits.records(suggest(open, start, day, team))
    }
    return {
      slots: planned.length,
      matches: Object.fromEntries(best.map((one) => [one.day, one.count])),
      matchData,
    } satisfies SuggestionRecord
  })

  /** Counts the planned visits that have a similar one on a past day, with a carer who is also working this time. */
  function alikeCounter(planned: Visit[], start: number) {
    const working = workingTimes(backend, start, dayAfter(start, 1))
    const isAtWork = (id: number, { slotStartTime: time }: Visit['recurrenceInfo']) =>
      !working.size || !!working.get(id)?.some((span) => span.start <= time && span.end > time)
    return (day: number) => {
      const past = new Map<number, { carerId: number; slotStart: number }[]>()
      for (const slot of allocatedSlots(store, day, dayAfter(day, 1)))
        past.set(slot.clientId, [...(past.get(slot.clientId) ?? []), slot])
      return planned.filter(({ client_id, recurrenceInfo }) => {
        const ofClient = past.get(client_id!) ?? []
        const place = ofClient.findIndex(
          ({ carerId, slotStart }) =>
            isAlike(slotStart, recurrenceInfo.slotStartTime, tolerance) && isAtWork(carerId, recurrenceInfo),
        )
        return place >= 0 && ofClient.splice(place, 1)
      }).length
    }
  }

  /** Tells whether a client is part of the planning: in a team that all copied clients share, or anybody if they share none. */
  function plannedClients(copied: Visit[]) {
    const teams = teamTable(store)
      .all()
      .map(({ id }) => new Set(teamMembers.membersOf('client', id)))
      .filter((members) => copied.every(({ client_id }) => members.has(client_id!)))
    return (id: number | null = null) => !teams.length || teams.some((members) => members.has(id!))
  }

  /** Reads the copies that a request asks for. Those of visits that are over, or for a carer who has left, are left out. */
  const copiesFrom = (body: unknown) =>
    listFrom(body).flatMap((entry) => {
      const sent = recordFrom<Body>(entry)
      const visit = visitMeant(visits, sent)
      if (!visit) throw unknown(2019, 'There is no such visit')
      const times = {
        plannedStartTime: instantFrom(sent.plannedStartTime),
        plannedEndTime: instantFrom(sent.plannedEndTime),
      }
      const next = withSentCarers({ ...visit, ...times }, sent)
      const hasLeft = carersOf(next).some((id) => people.carer(id)?.enabled === false)
      return next.nurse_id === null || endOf(next) <= now() || hasLeft ? [] : { visit, next }
    })

  /** Tells whether a visit may lose its carers to the copies. Without a range, the sender hasn't agreed to that. */
  function releasable(copies: Copy[], range: Range | undefined) {
    const isPlanned = plannedClients(copies.map(({ visit }) => visit))
    return (visit: Visit) =>
      !!range &&
      startOf(visit) >= range[0] &&
      endOf(visit) > now() &&
      isUntouched(visit) &&
      !isTask(visit) &&
      isPlanned(visit.client_id)
  }

  /**
   * If the sender has agreed, visits that are in the way are released first. A visit is left out if its carer is busy
   * with something that the sender can't release: a manager who plans one team may not even see the clients of another.
   */
  function copy(body: unknown, person: Person, range?: Range) {
    const copies = copiesFrom(body)
    for (const { visit, next } of copies) {
      checkVisit(visits, next, visit)
      if (!isUntouched(visit)) throw overtaken(visits, visit, 2008)
      if (!range && visit.nurse_id !== null) throw overtaken(visits, visit, 2007)
    }
    if (!copies.length) return
    const canRelease = releasable(copies, range)
    const idsOf = (list: Copy[]) => new Set(list.map(({ visit }) => visit.id))
    const spans = copies.map(({ next }) => spanOf(next))
    const first = Math.min(...spans.map(({ start }) => start))
    const last = Math.max(...spans.map(({ end }) => end))
    const around = visits.storedBetween(first, last).filter(({ status }) => status !== 'CANCELLED')

    const busy = new BusyTimes()
    // A carer may have called in sick since the day was suggested.
    busy.addAbsences(backend, first, last)
    const copied = idsOf(copies)
    for (const visit of around) if (!copied.has(visit.id) && !canRelease(visit)) busy.addVisit(visit)
    const possible = copies.filter(({ next }) => carersOf(next).every((id) => busy.isFree(id, spanOf(next))))

    const given = new BusyTimes()
    for (const { next } of possible) given.addVisit(next)
    const changed = idsOf(possible)
    for (const visit of around) {
      const isInTheWay = carersOf(visit).some((id) => !given.isFree(id, spanOf(visit)))
      if (isInTheWay && !changed.has(visit.id) && canRelease(visit)) release(visits, visit.id, person)
    }
    const saved = possible.map(({ visit, next }) => visits.save(next, visit, person))
    if (organisation.isOn('refuseOverlaps')) for (const visit of saved) checkOverlaps(visits, visit)
  }

  route('PUT', 'api/v2/visits/releaseAndAllocate', planning, ({ body, person }) => copy(body, person))
  route('PUT', 'api/v2/visits/releaseAndAllocate/:start/:end/1', planning, ({ params, body, person }) =>
    copy(body, person, rangeOf(params)),
  )
}
