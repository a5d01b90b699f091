import type { CarerShare } from '../../src/common/billing'
import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import type { VisitStatus } from '../../src/model/visit/VisitRecord'
import type { Backend } from '../backend'
import type { Store } from '../store'
import { halfManned } from '../visits/hours'

/** One carer's share of a client's visit. If a carer is missing, there is a share without one. */
export interface Share extends CarerShare {
  /** Null for an occurrence of a series that nobody has touched yet. */
  visitId: number | null
  /** Only for such an occurrence. */
  seriesId?: number
  clientId: number
  nurseId: number | null
  visitTypeId: number | null
  serviceFormId: number | null
  status: VisitStatus
  /** Without a carer, the times of the slot. */
  plannedStartTime: number
  plannedEndTime: number
  /** The client is away and no carer is planned: nothing is left to do. */
  isInterrupted?: boolean
}

const columns = [
  'visitId',
  'clientId',
  'nurseId',
  'visitTypeId',
  'serviceFormId',
  'plannedStartTime',
  'plannedEndTime',
  'actualStartTime',
  'actualEndTime',
  'status',
  // Time that was set by hand belongs to a carer. For a cancelled visit, it is what the client still pays, even without a carer.
  "iif(nurseId is null and status <> 'CANCELLED', null, billedByHand) as billedByHand",
]

/** Counts visits that were moved. */
const moves = 'visits moved'

/** Writes the shares of the visit that a trigger calls `new`, or of all `visits`. */
function insertSharesOf(visit: 'new' | 'visits') {
  // A trigger has its visit without reading a table.
  const isRead = visit === 'visits'
  const field = (path: string) => `${visit}.json->>'$.${path}'`
  const ofVisit = `${visit}.startsAt, ${visit}.id, ${visit}.client`
  const plan = `
    ${field('visitTypeId')}, ${field('serviceFormId')}, ${visit}.startsAt,
    coalesce(${field('plannedEndTime')}, ${visit}.startsAt + ${field('recurrenceInfo.duration')} * ${TIME_MINUTE})`
  const names = 'startsAt, visitId, clientId, place, nurseId, visitTypeId, serviceFormId, plannedStartTime'
  const isKept = `${visit}.client is not null and ${visit}.deletedAt is null`
  return `
    insert into visit_shares (${names}, plannedEndTime, actualStartTime, actualEndTime, status, billedByHand)
    select ${ofVisit}, 0, ${field('nurse_id')}, ${plan}, ${field('actualStartTime')}, ${field('actualEndTime')},
      ${field('status')}, ${field('billableTime')}
    ${isRead ? 'from visits' : ''} where ${isKept}
    union all
    select ${ofVisit}, activity.key + 1, activity.value->>'$.nurseId', ${plan}, activity.value->>'$.startTime',
      activity.value->>'$.endTime',
      iif(${field('status')} = 'CANCELLED', 'CANCELLED', activity.value->>'$.status'),
      activity.value->>'$.billedTime'
    from ${isRead ? 'visits, ' : ''}json_each(${visit}.json, '$.additionalNurseActivities') activity
    where ${isKept} and not activity.value->>'$.isDeleted';`
}

/**
 * A narrow row for each visit and carer, which the database keeps up to date whenever a visit is written: a month's whole
 * records are far too big to be read for a sum.
 */
export function keepShares(store: Store) {
  const forget = 'delete from visit_shares where startsAt = old.startsAt and visitId = old.id;'
  const parts = {
    visit_shares: `TABLE visit_shares (
      startsAt integer, visitId integer, place integer, clientId integer, nurseId integer, visitTypeId integer,
      serviceFormId integer, plannedStartTime integer, plannedEndTime integer, actualStartTime integer,
      actualEndTime integer, status text, billedByHand integer,
      primary key (startsAt, visitId, place)) without rowid`,
    visit_shares_new: `TRIGGER visit_shares_new after insert on visits begin ${insertSharesOf('new')} end`,
    visit_shares_changed: `TRIGGER visit_shares_changed after update on visits begin ${forget} ${insertSharesOf('new')} end`,
    visit_shares_gone: `TRIGGER visit_shares_gone after delete on visits begin ${forget} end`,
    visits_moved: `TRIGGER visits_moved after update on visits when old.startsAt is not new.startsAt
      begin insert into counters values ('${moves}', 1) on conflict (kind) do update set last = last + 1; end`,
  }
  const stored = new Map(store.all('select name, sql from sqlite_master').map(({ name, sql }) => [name, sql]))
  // A data file of an earlier build may have older versions of them.
  if (Object.entries(parts).every(([name, sql]) => stored.get(name) === `CREATE ${sql}`)) return
  for (const [name, sql] of Object.entries(parts))
    if (stored.has(name)) store.run(`drop ${sql.split(' ')[0]} ${name}`)
  for (const sql of Object.values(parts)) store.run(`CREATE ${sql}`)
  store.run(insertSharesOf('visits'))
}

/** The values of a share without a carer. */
const nobodys = {
  nurseId: null,
  actualStartTime: null,
  actualEndTime: null,
  status: 'NOT_STARTED',
  billedByHand: null,
} as const

/** While a long range is read, other requests wait for one day of it at most: a few thousand rows. */
const piece = TIME_DAY
/** Series are worked out for this long at a time. */
const fortnight = 14 * piece
/** If visits keep being moved, the last attempt lets no other requests in between. */
const mostAttempts = 3

/**
 * The shares of all visits that begin in a range, by time. A visit counts as a whole, even if it ends later, and its
 * shares are next to each other. Other requests get a turn after each piece.
 */
export function* sharesBetween(backend: Backend, start: number, end: number): Generator<void, Share[]> {
  const { store } = backend
  const read = (from: number, to: number) =>
    store.all(`select ${columns.join()} from visit_shares where startsAt >= ? and startsAt < ?`, [
      from,
      to,
    ]) as unknown as Share[]
  const countMoves = () => store.all('select last from counters where kind = ?', [moves])[0]?.last
  for (let attempt = 1; ; attempt++) {
    const isLast = attempt === mostAttempts
    const movesBefore = countMoves()
    const parts: Share[][] = []
    for (let from = start; from < end; from += fortnight) {
      const to = Math.min(from + fortnight, end)
      const stored: Share[][] = []
      for (let day = from; day < to; day += piece) {
        stored.push(read(day, Math.min(day + piece, to)))
        if (!isLast) yield
      }
      const lacking = lackingBetween(backend, from, to)
      const shares = [...stored.flat(), ...lacking]
      if (lacking.length) shares.sort((one, other) => one.plannedStartTime - other.plannedStartTime)
      parts.push(withoutUnneeded(backend, shares, from, to))
      if (!isLast) yield
    }
    // A visit that was moved meanwhile may be there twice, or be missing.
    if (isLast || countMoves() === movesBefore) return parts.flat()
  }
}

/** Everything that lacks a carer: untouched visits of series, and free places on other visits. */
function lackingBetween(backend: Backend, start: number, end: number): Share[] {
  const untouched = Array.from(backend.visits.untouchedBetween(start, end))
    .filter(({ slotStartTime }) => slotStartTime >= start)
    .map(({ series, plan, slotStartTime, duration }): Share => ({
      ...nobodys,
      visitId: null,
      seriesId: series.record.id,
      clientId: series.record.clientId!,
      visitTypeId: plan.visitTypeId ?? null,
      serviceFormId: plan.serviceFormId ?? null,
      plannedStartTime: slotStartTime,
      plannedEndTime: slotStartTime + duration * TIME_MINUTE,
    }))
  const halfOpen = halfManned(backend, start, end).map(
    ({ id, client, startsAt, length, visitTypeId, serviceFormId }): Share => ({
      ...nobodys,
      visitId: id,
      clientId: client,
      visitTypeId,
      serviceFormId,
      plannedStartTime: startsAt,
      plannedEndTime: startsAt + length,
    }),
  )
  return [...untouched, ...halfOpen]
}

/** Drops visits without a carer after the end of the client's service, and marks those of clients who are away. */
function withoutUnneeded({ visits }: Backend, shares: Share[], start: number, end: number) {
  const serviceEndOf = visits.serviceEnds(end)
  const isNeeded = visits.needsBetween(start, end)
  return shares.filter((share) => {
    const { nurseId, status, clientId, plannedStartTime } = share
    if (nurseId !== null) return true
    share.isInterrupted = !isNeeded(clientId, plannedStartTime, share.plannedEndTime)
    return status !== 'NOT_STARTED' || plannedStartTime <= serviceEndOf(clientId)
  })
}
