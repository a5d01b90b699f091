import { startTimer, stopTimer } from '../../src/common/clock'
import { TIME_HOUR } from '../../src/common/constants'
import type { RunningRecord } from '../../src/model/visit/AssignmentRecord'
import type { Backend, Call, Person } from '../backend'
import { illegal, Refusal } from '../refusal'
import { office, planning } from '../roles'
import { assignable, daysFrom } from '../visits/assignable'
import { doneFor } from '../visits/familiarity'
import { Roster, type Wish } from '../visits/Roster'
import { endOf, startOf, type Visit } from '../visits/Visit'
import { idFrom, idsFrom, momentFrom, rangeOf, recordFrom } from '../wire'

/** How far the time of day may differ from the one at which a carer used to come. */
const tolerance = TIME_HOUR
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
  const { route, visits, clients, workTime, notifications, store, app, now } = backend
  const { visitsOf, openOf, dayAfter, isAlike, onDayOf } = assignable(backend)
  const jobs = store.table<Job>('assignment_jobs')

  const unassigned = (found: Visit[]) => openOf(found.filter((visit) => visit.nurse_id === null))

  /** The carers who made each visit before at about that time, latest first. */
  function habits(open: Visit[], since: number, until: number): Wish[] {
    return open.flatMap((visit) => {
      const alike = doneFor(store, visit.client_id!, since, until).filter(({ start }) =>
        isAlike(start, startOf(visit), tolerance),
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
}
