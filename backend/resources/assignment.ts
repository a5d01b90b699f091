import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../../src/common/constants'
import type { RunningRecord, SuggestionRecord } from '../../src/model/visit/AssignmentRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Backend, Call, Person } from '../backend'
import { teamTable } from '../catalogueTables'
import { startTimer, stopTimer } from '../../src/common/clock'
import { illegal, Refusal, unknown } from '../refusal'
import { office, planning } from '../roles'
import { checkOverlaps, checkVisit } from '../visits/checks'
import { allocatedSlots, doneFor } from '../visits/familiarity'
import { overtaken, release, visitMeant } from '../visits/officeSaves'
import { withSentCarers } from '../visits/plan'
import { BusyTimes, clamp, Roster, spanOf, suitability, type Wish, workingTimes } from '../visits/Roster'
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
import { type Body, idFrom, idsFrom, instantFrom, listFrom, momentFrom, rangeOf, recordFrom } from '../wire'
import { dayOf, instantOf, localTime } from '../zone'

/** How far two times of day may differ: for a carer's habits, and for comparing days. */
const [habitTolerance, matchTolerance] = [TIME_HOUR, 30 * TIME_MINUTE]
/** How long a smart assignment takes. */
const jobTime = 20_000

interface Job {
  id: number
  startDate: number
  endDate: number
  /** Null: all teams. */
  teamIds: number[] | null
  startedAtDate: number
  person: Person
}

/** Tools that give many visits to carers at once. */
export function assignment(backend: Backend) {
  const { route, visits, clients, workTime, teamMembers, organisation, notifications, store, app, now } =
    backend
  const jobs = store.table<Job>('assignment_jobs')

  /** The client visits that begin in a range, of some teams' clients. */
  function visitsOf(start: number, end: number, teams: number[] | null) {
    const members = teams && new Set(teams.flatMap((team) => teamMembers.membersOf('client', team)))
    return visits
      .between(start, end)
      .filter(
        (visit) =>
          !isTask(visit) && startOf(visit) >= start && (!members || members.has(visit.client_id ?? 0)),
      )
  }

  /** Visits that can still be given to a carer: neither started nor over, and the client isn't away. */
  function openOf(found: Visit[]) {
    const records = visits.records(found.map((visit) => withCarers(visit, [])))
    return found.filter(
      (visit, index) =>
        isUntouched(visit) && endOf(visit) > now() && !records[index]!.recurrenceInfo.isInterrupted,
    )
  }

  const unassigned = (found: Visit[]) => openOf(found.filter((visit) => visit.nurse_id === null))

  /** Days begin when the sender's days do, which may not be at midnight here. */
  function dayAfter(start: number, days: number) {
    const { day, time } = localTime(start, organisation.zone)
    return instantOf({ day: day + days, time }, organisation.zone)
  }

  const timeOfDay = (moment: number) => localTime(moment, organisation.zone).time
  function isAlike(one: number, other: number, tolerance: number) {
    const apart = Math.abs(timeOfDay(one) - timeOfDay(other))
    return Math.min(apart, TIME_DAY - apart) <= tolerance
  }

  /** The same clock time on the day of another moment. */
  const onDayOf = (day: number, time: number) =>
    instantOf({ day: dayOf(day, organisation.zone), time: timeOfDay(time) }, organisation.zone)

  /** The carers who made each visit before at about that time, latest first. */
  function habits(open: Visit[], since: number, until: number): Wish[] {
    return open.flatMap((visit) => {
      const alike = doneFor(store, visit.client_id!, since, until).filter(({ start }) =>
        isAlike(start, startOf(visit), habitTolerance),
      )
      if (!alike.length) return []
      const carers = [...new Set(alike.flatMap((past) => past.carers))]
      return { visit, carers, start: onDayOf(startOf(visit), alike[0]!.start) }
    })
  }

  /** The series' own preferred carer, then those of the client. */
  const preferences = (open: Visit[], ofVisitOnly = false): Wish[] =>
    open.flatMap((visit) => {
      const ofClient = ofVisitOnly ? [] : (clients.table.get(visit.client_id)?.nurses ?? [])
      const own = visit.recurrenceInfo.preferredCarerId
      const carers = [...new Set([...(own ? [own] : []), ...ofClient])]
      return carers.length ? { visit, carers } : []
    })

  const rosterOf = (open: Visit[]) =>
    new Roster(
      backend,
      Math.min(...open.map((visit) => visit.recurrenceInfo.slotStartTime)),
      Math.max(...open.map(endOf)),
    )

  const giveOut = (open: Visit[], wishes: Wish[], person: Person) =>
    open.length ? rosterOf(open).giveOut(wishes, person) : []

  // As in past days

  function repeatPast({ params, query, person }: Call, among: number[] | null) {
    const start = momentFrom(params.dayStart)
    const team = query.team === 'all' ? null : idFrom(query.team)
    const found = visitsOf(start, dayAfter(start, 1), team === null ? null : [team])
    const open = unassigned(found)
    const wishes = habits(open, dayAfter(start, -daysFrom(params.days)), start)
    if (!found.length || (open.length && !wishes.length))
      throw new Refusal(400, 3011, 'There are no past visits to go by')
    const allowed = wishes.map((wish) => ({
      ...wish,
      carers: among ? wish.carers.filter((id) => among.includes(id)) : wish.carers,
    }))
    return visits.records(giveOut(open, allowed, person))
  }

  route('GET', 'api/v2/visits/copyAndOptimiseDay/:dayStart/:days', planning, (call) => repeatPast(call, null))
  const ofTeam = 'api/v2/visits/copyAndOptimiseDayWithCarers/:dayStart/:days/:offsetMinutes'
  route('GET', ofTeam, planning, (call) => repeatPast(call, []))
  route('GET', `${ofTeam}/:carerIds`, planning, (call) => repeatPast(call, idsFrom(call.params.carerIds)))

  // Preferred carers

  route('GET', 'api/v2/visits/preferredCarerAllocate/:team/:start/:end', planning, (call) => {
    const { params, query, person } = call
    const [start, end] = rangeOf(params)
    const found = visitsOf(start, end, params.team === 'all' ? null : [idFrom(params.team)!])
    const open = unassigned(found)
    const wishes = preferences(open, query.useVisitPreferredCarerOnly === 'true')
    const isPointless = !found.length || (open.length && !wishes.length)
    if (isPointless || !workTime.slotsBetween(start, end).length)
      throw illegal('There are no visits, preferred carers or work shifts to go by')
    return visits.records(giveOut(open, wishes, person))
  })

  // Smart assignment

  function finish(job: Job) {
    const { startDate, endDate, teamIds, person } = job
    jobs.delete(job.id)
    for (const wishesOf of [
      (open: Visit[]) => habits(open, dayAfter(startDate, -60), startDate),
      preferences,
    ]) {
      const open = unassigned(visitsOf(startDate, endDate, teamIds))
      giveOut(open, wishesOf(open), person)
    }
    notifications.raise('AUTOMATED_OPTIMIZATION_RUN', { note: String(startDate) })
  }

  function finishDue() {
    for (const job of jobs.all()) {
      if (job.startedAtDate + jobTime > now()) continue
      try {
        store.transaction(() => finish(job))
      } catch (error) {
        // The other jobs go on; this one is tried again for an hour.
        console.error(error)
        if (job.startedAtDate + TIME_HOUR < now()) jobs.delete(job.id)
      }
    }
  }

  let timer: unknown
  route('POST', 'api/v1/optimization/optimize', planning, ({ body, query, person }) => {
    const sent = recordFrom<Record<'startDate' | 'endDate', unknown>>(body)
    const [startDate, endDate] = rangeOf({ start: sent.startDate, end: sent.endDate } as Record<
      string,
      string
    >)
    const teamIds = query.team ? idsFrom(query.team) : null
    jobs.insert({ startDate, endDate, teamIds, startedAtDate: now(), person })
    stopTimer(timer)
    timer = startTimer(() => backend.minute(), jobTime + 100)
  })
  backend.everyMinute(finishDue)
  app.addHook('onClose', async () => stopTimer(timer))

  route('GET', 'api/v1/optimization/running', office, (): { optimizations: RunningRecord[] } => ({
    optimizations: jobs.all().map(({ id, person, ...job }) => job),
  }))

  // Copying a past day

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
          isAlike(other.recurrenceInfo.origSlotStart, visit.recurrenceInfo.slotStartTime, matchTolerance),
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
            isAlike(slotStart, recurrenceInfo.slotStartTime, matchTolerance) &&
            isAtWork(carerId, recurrenceInfo),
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

  /**
   * If the sender has agreed, visits that are in the way are released first. A visit is left out if its carer is busy
   * with something that the sender can't release: a manager who plans one team may not even see the clients of another.
   */
  function copy(body: unknown, person: Person, range?: [start: number, end: number]) {
    const plans = listFrom(body).flatMap((entry) => {
      const sent = recordFrom<Body>(entry)
      const visit = visitMeant(visits, sent)
      if (!visit) throw unknown(2019, 'There is no such visit')
      const times = {
        plannedStartTime: instantFrom(sent.plannedStartTime),
        plannedEndTime: instantFrom(sent.plannedEndTime),
      }
      const next = withSentCarers({ ...visit, ...times }, sent)
      const hasLeft = carersOf(next).some((id) => backend.people.carer(id)?.enabled === false)
      return next.nurse_id === null || endOf(next) <= now() || hasLeft ? [] : { visit, next }
    })
    for (const { visit, next } of plans) {
      checkVisit(visits, next, visit)
      if (!isUntouched(visit)) throw overtaken(visits, visit, 2008)
      if (!range && visit.nurse_id !== null) throw overtaken(visits, visit, 2007)
    }
    if (!plans.length) return
    const isPlanned = plannedClients(plans.map(({ visit }) => visit))
    const canRelease = (visit: Visit) =>
      !!range &&
      startOf(visit) >= range[0] &&
      endOf(visit) > now() &&
      isUntouched(visit) &&
      !isTask(visit) &&
      isPlanned(visit.client_id)
    const idsOf = (list: typeof plans) => new Set(list.map(({ visit }) => visit.id))
    const spans = plans.map(({ next }) => spanOf(next))
    const [first, last] = [
      Math.min(...spans.map(({ start }) => start)),
      Math.max(...spans.map(({ end }) => end)),
    ]
    const around = visits.storedBetween(first, last).filter(({ status }) => status !== 'CANCELLED')
    const [busy, given] = [new BusyTimes(), new BusyTimes()]
    // A carer may have called in sick since the day was suggested.
    busy.addAbsences(backend, first, last)
    const copied = idsOf(plans)
    for (const visit of around) if (!copied.has(visit.id) && !canRelease(visit)) busy.addVisit(visit)
    const possible = plans.filter(({ next }) => carersOf(next).every((id) => busy.isFree(id, spanOf(next))))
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

function daysFrom(value: string | undefined) {
  const days = Number(value)
  if (!Number.isInteger(days) || days < 1 || days > 400) throw illegal('The number of days is out of range')
  return days
}
