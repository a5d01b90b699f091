import { TIME_MINUTE } from '../../src/common/constants'
import type { Backend } from '../backend'
import type { Column, Store } from '../store'
import { longestAllowed } from './plan'

/** In every time zone, days begin on a quarter of an hour. */
const quarter = 15 * TIME_MINUTE

/** A visit that needs two carers counts twice. */
export interface Hours {
  planned: number
  actual: number
  /** Time for which no carer is planned. */
  unassigned: number
  cancelled: number
}
type HoursAt = Partial<Hours> & { start: number }

const carers = `iif(json->>'$.nurse_id' is null, 0, 1 + json_array_length(json, '$.additionalUsers'))`
const missing = `(coalesce(json->>'$.requiredUsers', 1) - ${carers})`
const length = `coalesce(json->>'$.plannedEndTime' - json->>'$.plannedStartTime', json->>'$.recurrenceInfo.duration' * ${TIME_MINUTE})`
const isMissing = `deletedAt is null and client is not null and json->>'$.status' <> 'CANCELLED' and ${missing} > 0`

/** Indexes only the visits that lack a carer, with all values that the sums need, so that no visit has to be read. */
export function indexHours(store: Store) {
  store.run('drop index if exists visits_hours')
  const columns = `startsAt, client, ${carers}, ${missing}, ${length}`
  store.run(`create index if not exists visits_lacking on visits (${columns}) where ${isMissing}`)
}

/** Visits that begin in a range and have at least one carer, but fewer than they need. */
export const halfManned = ({ store }: Backend, start: number, end: number) =>
  store.all(
    `select id, client, startsAt, ${length} as length, json->>'$.visitTypeId' as visitTypeId,
       json->>'$.serviceFormId' as serviceFormId
     from visits indexed by visits_lacking where ${isMissing} and ${carers} > 0 and startsAt >= ? and startsAt < ?`,
    [start, end],
  ) as (Record<'id' | 'client' | 'startsAt' | 'length', number> &
    Record<'visitTypeId' | 'serviceFormId', number | null>)[]

/** The people of a team. Without a team, everybody counts. */
interface TeamPeople {
  carers: number[]
  clients: number[]
}

/**
 * Carers' time on client visits that begin in a range, summed per quarter of an hour. It counts for the carer's team, or
 * for the client's team if a cancelled visit has no carer. Actual times longer than a visit can be planned are left out:
 * a single wrong year would flatten every other day of a chart.
 */
export function hoursBetween({ store }: Backend, start: number, end: number, team?: TeamPeople): HoursAt[] {
  const isOfTeam = team
    ? `and case when nurseId is null then clientId in (select value from json_each(?))
            else nurseId in (select value from json_each(?)) end`
    : ''
  const people: Column[] = team ? [JSON.stringify(team.clients), JSON.stringify(team.carers)] : []
  return store.all(
    `select startsAt / ${quarter} * ${quarter} as start,
       sum(iif(status <> 'CANCELLED' and nurseId is not null, plannedEndTime - plannedStartTime, 0)) as planned,
       sum(iif(actualEndTime - actualStartTime between 0 and ${longestAllowed}, actualEndTime - actualStartTime, 0)) as actual,
       sum(iif(status = 'CANCELLED', plannedEndTime - plannedStartTime, 0)) as cancelled
     from visit_shares where startsAt >= ? and startsAt < ? ${isOfTeam}
     group by start`,
    [start, end, ...people] as (number | string)[],
  ) as unknown as HoursAt[]
}

/** The time of missing carers on client visits that begin in a range. It counts for the client's team. */
export function* lackingHoursBetween(
  backend: Backend,
  start: number,
  end: number,
  team?: TeamPeople,
): Generator<HoursAt> {
  const { store, visits } = backend
  const clients = team && new Set(team.clients)
  const isNeeded = visits.needsBetween(start, end)
  const stored = store.all(
    `select startsAt, client, ${carers} as carers, ${missing} as missing, ${length} as length
     from visits indexed by visits_lacking where ${isMissing} and startsAt >= ? and startsAt < ?`,
    [start, end],
  ) as Record<'startsAt' | 'client' | 'carers' | 'missing' | 'length', number>[]
  for (const visit of stored) {
    const isOpen = visit.carers > 0 || isNeeded(visit.client, visit.startsAt, visit.startsAt + visit.length)
    if (isOpen && (!clients || clients.has(visit.client)))
      yield { start: visit.startsAt, unassigned: visit.missing * visit.length }
  }
  for (const { series, plan, slotStartTime, duration } of visits.untouchedBetween(start, end, clients)) {
    const unassigned = (plan.requiredUsers ?? 1) * duration * TIME_MINUTE
    if (
      slotStartTime >= start &&
      isNeeded(series.record.clientId!, slotStartTime, slotStartTime + duration * TIME_MINUTE)
    )
      yield { start: slotStartTime, unassigned }
  }
}
