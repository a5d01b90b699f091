import { TIME_DAY } from '../../src/common/constants'
import type { Column, Store } from '../store'
import { longestAllowed } from './plan'
import { longestVisit, type StoredSeries } from './seriesPlan'
import { carersOf, endOf, startOf, type StoredVisit } from './Visit'
import { whoCame } from './whoWasThere'

export const isAllocated = 'carer is not null and client is not null and deletedAt is null'
/** The visit requires certifications. */
export const isRequiring = `json->'$.requiredCompliances' <> '[]'`

/** The visits, with indexes for everyday queries, so that those don't read the visits of all years. */
export function visitTable(store: Store) {
  const table = store.table<StoredVisit>('visits', {
    startsAt: startOf,
    endsAt: endOf,
    plannedStart: (visit) => visit.plannedStartTime,
    client: (visit) => visit.client_id,
    carer: (visit) => visit.nurse_id,
    carers: (visit) => `,${carersOf(visit).join()},`,
    series: (visit) => visit.recurrenceInfo.recurrenceId,
    slotStart: (visit) => visit.recurrenceInfo.origSlotStart,
    deletedAt: (visit) => visit.deletedAt,
    reporting: (visit) => (visit.isReporting ? 1 : 0),
    doneBy: (visit) => (visit.status === 'OK' && visit.client_id ? whoCame(visit).join() : null),
  })
  for (const [name, columns] of Object.entries({
    occurrences: '(slotStart, series) where deletedAt is null',
    ofClient: '(client, startsAt)',
    diary: '(client, plannedStart)',
    long: `(endsAt, startsAt) where endsAt - startsAt > ${TIME_DAY}`,
    done: '(startsAt, client, doneBy) where doneBy is not null and deletedAt is null',
    allocated: `(startsAt, client, carer, slotStart) where ${isAllocated}`,
    starts: '(startsAt, carers)',
    ends: '(endsAt, carers)',
    requiring: `(startsAt) where ${isRequiring}`,
  })) {
    store.run(`create index if not exists visits_${name} on visits ${columns}`)
  }
  return table
}

// Conditions for the visits table. Each is written for the indexes above.

type Condition = [sql: string, ...values: Column[]]

/** Visits that touch a range. The few that last longer than a day have an index of their own. */
export const touching = (start: number, end: number): Condition => [
  `id in (select id from visits where startsAt > ? and startsAt < ? and endsAt > ? union all
     select id from visits where endsAt - startsAt > ${TIME_DAY} and endsAt > ? and startsAt < ?)`,
  start - TIME_DAY,
  end,
  start,
  start,
  end,
]

/** The same for certain clients only. */
export const touchingOf = (clients: ReadonlySet<number>, start: number, end: number): Condition => [
  'client in (select value from json_each(?)) and startsAt > ? and startsAt < ? and endsAt > ?',
  JSON.stringify([...clients]),
  start - longestAllowed,
  end,
  start,
]

/** A carer's day, including visits across midnight. */
export function ofDay(carerId: number, start: number, end: number): Condition {
  const carer = `,${carerId},`
  const sql = `id in (
    select id from visits indexed by visits_starts where startsAt >= ? and startsAt < ? and instr(carers, ?) union
    select id from visits indexed by visits_ends where endsAt > ? and endsAt <= ? and instr(carers, ?))`
  return [sql, start, end, carer, start, end, carer]
}

export const seriesTable = (store: Store) =>
  store.table<StoredSeries>('visit_series', {
    repeats: (series) => (series.frequency ? 1 : 0),
    // After a move of all following visits, the first ones may begin earlier.
    startsAt: ({ slotStartTime, changes = [] }) =>
      Math.min(slotStartTime, ...changes.map(({ from }) => (from - 1) * TIME_DAY)),
    endsAt: (series) => series.seriesEndTime && series.seriesEndTime + longestVisit(series),
    client: (series) => series.clientId,
    changedAt: (series) => series.changedAt,
  })
