import { now } from '../../src/common/clock'
import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { getObjections } from '../../src/common/suitability'
import { getWorkshiftCombinedTimes } from '../../src/common/workingSpans'
import { getMissedTimes } from '../../src/model/work/getWorkedTime'
import type { Backend, Person } from '../backend'
import { dayOf, startOfDay } from '../zone'
import { carersOf, endOf, latestStart, startOf, type StoredVisit, type Visit, withCarers } from './Visit'

const quarter = 15 * TIME_MINUTE

interface Span {
  start: number
  end: number
}

export const spanOf = (visit: Visit): Span => ({ start: startOf(visit), end: endOf(visit) })

export class BusyTimes {
  readonly #spans = new Map<number, Span[]>()

  add(carerId: number, span: Span) {
    const known = this.#spans.get(carerId)
    if (known) known.push(span)
    else this.#spans.set(carerId, [span])
  }

  addVisit(visit: Visit) {
    for (const id of carersOf(visit)) this.add(id, spanOf(visit))
  }

  addAbsences({ absences, workTime, organisation: { zone } }: Backend, start: number, end: number) {
    // A carer who was absent until midnight is away for the whole night.
    const away = absences.between(start - TIME_DAY, end).filter(({ nurseId }) => nurseId)
    for (const { nurseId, startTime, endTime } of away)
      this.add(nurseId!, { start: startTime, end: endTime ?? Infinity })
    for (const slot of workTime.slotsBetween(start, end)) {
      const own = away.filter(({ nurseId }) => nurseId === slot.nurseId)
      for (const span of getMissedTimes([slot], own, (time) => dayOf(time, zone)))
        this.add(slot.nurseId!, span)
    }
  }

  isFree = (carerId: number, { start, end }: Span) =>
    !this.#spans.get(carerId)?.some((other) => start < other.end && end > other.start)
}

/** A visit and the carers who may be given it, best first. */
export interface Wish {
  visit: Visit
  carers: number[]
  /** The usual time; without it, the visit begins with its slot. */
  start?: number | undefined
}

/** Tells whether a carer still works here, is welcome at a visit's client and has the required certifications. */
export function suitability({ people, clients, organisation: { zone } }: Backend) {
  const carers = new Map(people.carers().map((carer) => [carer.id!, carer]))
  return (carerId: number, visit: Visit) => {
    const carer = carers.get(carerId)
    if (!carer?.enabled) return false
    const objections = getObjections({
      carerId,
      certifications: carer.certifications,
      unwantedNurses: clients.table.get(visit.client_id)?.unwantedNurses ?? [],
      requiredCompliances: visit.requiredCompliances,
      day: startOfDay(dayOf(startOf(visit), zone), zone),
    })
    return !objections.length
  }
}

export function workingTimes({ workTime }: Backend, start: number, end: number) {
  const slots = workTime.slotsBetween(start, end)
  const times = new Map<number, Span[]>()
  for (const id of new Set(slots.map(({ nurseId }) => nurseId!))) {
    const shifts = slots
      .filter(({ nurseId }) => nurseId === id)
      .map((slot) => ({ getStartTime: () => slot.slotStartTime, getEndTime: () => slot.slotEndTime }))
    times.set(id, getWorkshiftCombinedTimes(shifts))
  }
  return times
}

/** Which carers are free on certain days. Each visit given out here makes its carers busy. */
export class Roster {
  readonly #backend: Backend
  readonly #suits: ReturnType<typeof suitability>
  readonly #working: Map<number, Span[]>
  readonly #busy = new BusyTimes()

  constructor(backend: Backend, start: number, end: number) {
    const { visits } = backend
    this.#backend = backend
    this.#suits = suitability(backend)
    this.#working = workingTimes(backend, start, end)
    for (const visit of visits.storedBetween(start, end)) {
      if (visit.status !== 'CANCELLED') this.#busy.addVisit(visit)
    }
    this.#busy.addAbsences(backend, start, end)
  }

  #isFree(carerId: number, span: Span) {
    return (
      !!this.#working.get(carerId)?.some(({ start, end }) => start <= span.start && end >= span.end) &&
      this.#busy.isFree(carerId, span)
    )
  }

  /** Gives visits to free carers and returns those that got one. */
  giveOut(wishes: Wish[], person: Person): StoredVisit[] {
    return wishes.flatMap((wish) => {
      const { visit } = wish
      const needed = visit.requiredUsers ?? 1
      const candidates = wish.carers.filter((id) => this.#suits(id, visit))
      let best: { carers: number[]; span: Span; rank: number } | undefined
      for (const start of startsOf(wish)) {
        const span = { start, end: start + visit.recurrenceInfo.duration * TIME_MINUTE }
        const carers = candidates.filter((id) => this.#isFree(id, span)).slice(0, needed)
        // Filling all places comes first, then better carers, then the usual time.
        const places = carers.reduce((sum, id) => sum + candidates.indexOf(id), 0)
        const rank = carers.length * 1000 - places
        if (carers.length && rank > (best?.rank ?? -Infinity)) best = { carers, span, rank }
      }
      if (!best) return []
      const { carers, span } = best
      for (const id of carers) this.#busy.add(id, span)
      const planned = { ...visit, plannedStartTime: span.start, plannedEndTime: span.end }
      return this.#backend.visits.save(withCarers(planned, carers), visit, person)
    })
  }
}

/**
 * Possible starts: the usual time, then every quarter of an hour within the slot. Past ones are left out; if none is
 * left, the latest one remains.
 */
function startsOf({ visit, start }: Wish) {
  const { slotStartTime } = visit.recurrenceInfo
  const latest = latestStart(visit.recurrenceInfo)
  const starts = [clamp(start ?? slotStartTime, slotStartTime, latest)]
  for (let next = slotStartTime; next <= latest; next += quarter) starts.push(next)
  const coming = starts.filter((one) => one >= now())
  return coming.length ? coming : [latest]
}

export const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)
