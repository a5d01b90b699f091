import { TIME_MINUTE } from '../../src/common/constants'
import { carersOf, endOf, startOf, type Visit } from '../visits/Visit'
import { demoClients } from './clientList'
import type { Demo } from './Demo'

const travel = 5 * TIME_MINUTE

interface Time {
  start: number
  end: number
}

const touch = (one: Time, other: Time) => one.start < other.end && one.end > other.start

/** Which carers work on a day, and when they are free. */
export class Crew {
  readonly #shifts: (Time & { carer: number })[]
  readonly #busy = new Map<number, Time[]>()
  readonly #demo: Demo

  /** Carers are busy with all their visits, except those that are being planned again. */
  constructor(demo: Demo, day: number, planned: Visit[]) {
    this.#demo = demo
    const { workTime, absences, visits } = demo.backend
    const range = [demo.at(day, '00:00'), demo.at(day + 2, '00:00')] as const
    const away = absences.between(...range)
    this.#shifts = workTime
      .slotsBetween(...range)
      .map(({ nurseId, slotStartTime: start, slotEndTime: end }) => ({ carer: nurseId!, start, end }))
      .filter(
        (shift) =>
          !away.some(
            ({ nurseId, startTime, endTime }) =>
              nurseId === shift.carer && touch(shift, { start: startTime, end: endTime ?? Infinity }),
          ),
      )
    const anew = new Set(planned.map(({ id }) => id))
    for (const visit of visits.storedBetween(...range)) {
      if (anew.has(visit.id)) continue
      for (const carer of carersOf(visit)) this.reserve(carer, startOf(visit), endOf(visit))
    }
  }

  reserve(carer: number, start: number, end: number) {
    this.#busy.set(carer, [...(this.#busy.get(carer) ?? []), { start, end }])
  }

  isFree = (carer: number, time: Time) =>
    this.works(carer, time) &&
    !this.#busy
      .get(carer)
      ?.some((taken) => touch({ start: time.start - travel, end: time.end + travel }, taken))

  works = (carer: number, time: Time) =>
    this.#shifts.some((shift) => shift.carer === carer && shift.start <= time.start && shift.end >= time.end)

  /** The carers who work during a time, the least busy first. */
  working = (time: Time) =>
    [...new Set(this.#shifts.map(({ carer }) => carer))]
      .filter((carer) => this.works(carer, time))
      .toSorted((one, other) => this.#load(one) - this.#load(other))

  #load = (carer: number) => this.#busy.get(carer)?.length ?? 0

  /**
   * Gives a visit its carers: those who know the client best and are free at about that time. If there aren't enough, the
   * visit stays as it is or, with `must`, goes to a busy carer.
   */
  allocate(visit: Visit, must = false): Visit {
    const { slotStartTime, duration } = visit.recurrenceInfo
    const client = this.#demo.backend.clients.table.get(visit.client_id)!
    const team = demoClients[client.id - 1]?.team
    const rank = (carer: number) => {
      const preferred = client.nurses.indexOf(carer)
      if (preferred >= 0) return preferred
      return (
        (this.#demo.backend.teamMembers.teamsOf('carer', carer).includes(team ?? 0) ? 10 : 20) +
        this.#load(carer)
      )
    }
    for (const delay of [0, 15, 30, -15, 45, 60, -30, 75, 90]) {
      const start = slotStartTime + delay * TIME_MINUTE
      const time = { start, end: start + duration * TIME_MINUTE }
      const carers = this.working(time)
        .filter((carer) => !client.unwantedNurses.includes(carer) && this.isFree(carer, time))
        .toSorted((one, other) => rank(one) - rank(other))
        .slice(0, visit.requiredUsers ?? 1)
      if (carers.length < (visit.requiredUsers ?? 1)) continue
      for (const carer of carers) this.reserve(carer, time.start, time.end)
      return withCarers(visit, carers, start)
    }
    const time = { start: slotStartTime, end: slotStartTime + duration * TIME_MINUTE }
    return must ? withCarers(visit, this.working(time).slice(0, 1), slotStartTime) : visit
  }
}

/** The visit with these carers and this start. The first carer is the main one. */
export function withCarers(visit: Visit, carers: number[], start: number): Visit {
  const [main, ...additionalUsers] = carers
  if (main === undefined) {
    return { ...visit, nurse_id: null, additionalUsers, plannedStartTime: null, plannedEndTime: null }
  }
  const plannedEndTime = start + visit.recurrenceInfo.duration * TIME_MINUTE
  return { ...visit, nurse_id: main, additionalUsers, plannedStartTime: start, plannedEndTime }
}
