import type { Backend } from '../backend'
import type { Column, Store } from '../store'

const minute = 60_000
/** Days begin on a quarter of an hour in every zone. */
const quarter = 15 * minute

export interface Hours {
  /** Of client visits with a carer. */
  planned: number
  actual: number
  unassigned: number
  cancelled: number
}
interface HoursAt extends Hours {
  start: number
}

const carer = `json->>'$.nurse_id'`
const status = `json->>'$.status'`
const planned = `coalesce(json->>'$.plannedEndTime' - json->>'$.plannedStartTime', json->>'$.recurrenceInfo.duration' * ${minute})`
const actual = `json->>'$.actualEndTime' - json->>'$.actualStartTime'`

/** An index that holds all that is added up: of two months with 300 carers no visit has to be read for it. */
export function indexHours(store: Store) {
  const columns = `startsAt, client, ${carer}, ${status}, ${planned}, ${actual}`
  store.run(`create index if not exists visits_hours on visits (${columns}) where deletedAt is null`)
}

/** The people of a team; without them everybody counts. */
interface TeamPeople {
  carers: number[]
  clients: number[]
}

/**
 * The time of the client visits that begin in a range, summed up over each quarter of an hour. A visit belongs to the team
 * of its carer, without one to that of its client.
 */
export function hoursBetween({ store }: Backend, start: number, end: number, team?: TeamPeople) {
  const isOfTeam = team
    ? `and case when ${carer} is null then client in (select value from json_each(?))
            else ${carer} in (select value from json_each(?)) end`
    : ''
  const people: Column[] = team ? [JSON.stringify(team.clients), JSON.stringify(team.carers)] : []
  const stored = store.all(
    `select startsAt / ${quarter} as place,
       sum(iif(${status} <> 'CANCELLED' and ${carer} is not null, ${planned}, 0)) as planned,
       sum(iif(${status} <> 'CANCELLED', coalesce(${actual}, 0), 0)) as actual,
       sum(iif(${status} <> 'CANCELLED' and ${carer} is null, ${planned}, 0)) as unassigned,
       sum(iif(${status} = 'CANCELLED', ${planned}, 0)) as cancelled
     from visits indexed by visits_hours
     where deletedAt is null and client is not null and startsAt >= ? and startsAt < ? ${isOfTeam}
     group by place`,
    [start, end, ...people] as (number | string)[],
  )
  return stored.map(({ place, ...sum }) => ({ ...sum, start: Number(place) * quarter }) as HoursAt)
}

/** The hours of the visits that begin in a range and that nobody has touched yet. */
export function untouchedHoursBetween({ visits }: Backend, start: number, end: number, team?: TeamPeople) {
  const hours: HoursAt[] = []
  const untouched = visits.untouchedBetween(start, end, team && new Set(team.clients))
  for (const { slotStartTime, duration } of untouched) {
    const unassigned = duration * minute
    if (slotStartTime >= start)
      hours.push({ start: slotStartTime, planned: 0, actual: 0, unassigned, cancelled: 0 })
  }
  return hours
}
