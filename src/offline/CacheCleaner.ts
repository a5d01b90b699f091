import { now } from '../common/clock'
import { TIME_DAY, TIME_MINUTE } from '../common/constants'
import { getDateStart } from '../common/dates'
import { trackPouchError } from '../common/errorReports'
import { reqres } from '../common/events'
import type { ClientRecord } from '../model/client/ClientRecord'
import type { VisitRecord } from '../model/visit/VisitRecord'
import type { WorkShiftRecord } from '../model/work/WorkRecord'
import { UNSAVED, type Marks } from './cachedDocument'
import type { Document, DocumentStore } from './DocumentStore'
import { isVisitNeeded } from './isUnderWay'
import { cleanLastFetchTimesBetweenRange, visitFetchTimes, workShiftFetchTimes } from './lastFetchTimes'
import type { QueuedSaves } from './PouchSaveManager'
import { pouchManager } from './theCache'

declare module '../common/events' {
  interface Requests {
    'cache:clean': () => Promise<void>
  }
}

export const LastCacheCleanupTimeKey = 'lastCacheCleanupTime'
/** A visit stays in the cache if it starts at most this long before the start of today, or after its end. */
export const MaxAgeForVisitsBefore = 2 * TIME_DAY
export const MaxAgeForVisitAfter = TIME_DAY
/** The minimum time between two clean-ups. */
export const CacheCleanupCycle = 5 * TIME_MINUTE

type Stored<T> = T & Required<Document>

/** Keeps the cache small: only visits and work shifts around today stay, and the clients of these visits. */
export async function cleanupOldVisitData(): Promise<void> {
  const last = localStorage.getItem(LastCacheCleanupTimeKey)
  // A clock that was set back must not delay the next clean-up for long.
  if (last !== null && Math.abs(now() - Number(last)) < CacheCleanupCycle) return
  const store = await pouchManager.getDB()
  const today = getDateStart(now()).getTime()
  const from = today - MaxAgeForVisitsBefore
  const to = today + TIME_DAY + MaxAgeForVisitAfter
  const isOld = ({ plannedStartTime: start }: { plannedStartTime?: number | null }) =>
    start !== undefined && ((start ?? 0) < from || (start ?? 0) >= to)

  try {
    const queued = await pouchManager.queue.queuedSaves()
    await clean('workshifts', () => removeWorkShifts(store, isOld, queued))
    const visits = await clean('visits', () => removeVisits(store, isOld, queued))
    if (visits) await clean('clients', () => removeClients(store, visits))
  } catch (error) {
    trackPouchError('Cache cleanup, cleaning old data failed: ', error)
  }
  cleanLastFetchTimesBetweenRange(visitFetchTimes, from, to)
  cleanLastFetchTimesBetweenRange(workShiftFetchTimes, from, to)
  localStorage.setItem(LastCacheCleanupTimeKey, String(now()))
}

reqres.setHandler('cache:clean', cleanupOldVisitData)

async function clean<T>(what: string, remove: () => Promise<T>): Promise<T | undefined> {
  try {
    return await remove()
  } catch (error) {
    trackPouchError(`Cache cleanup, Remove ${what} failed: `, error)
    return undefined
  }
}

/** A work shift that a carer has begun to report, or that the back end doesn't have yet, stays however old it is. */
async function removeWorkShifts(
  store: DocumentStore,
  isOld: (shift: WorkShiftRecord) => boolean,
  queued: QueuedSaves,
) {
  const isNeeded = ({ recurrenceInfo, [UNSAVED]: isBegun }: WorkShiftRecord & Marks) =>
    isBegun || queued.has(`workshifts/${recurrenceInfo?.recurrenceId}/at/${recurrenceInfo?.origSlotStart}`)
  const shifts = await store.withPrefix<WorkShiftRecord & Marks>('workshifts/')
  await store.delete(shifts.filter((shift) => isOld(shift) && !isNeeded(shift)))
}

/** Returns the visits that stay. Those that a carer hasn't ended, or the back end doesn't have yet, stay however old they are. */
async function removeVisits(
  store: DocumentStore,
  isOld: (visit: VisitRecord) => boolean,
  queued: QueuedSaves,
) {
  const visits = await store.withPrefix<VisitRecord>('visits/')
  const old = new Set<Stored<VisitRecord>>(
    visits.filter((visit) => isOld(visit) && !isVisitNeeded(visit, queued)),
  )
  await store.delete([...old])
  return visits.filter((visit) => !old.has(visit))
}

async function removeClients(store: DocumentStore, visits: VisitRecord[]) {
  const needed = new Set(visits.map((visit) => String(visit.client_id)))
  const clients = await store.withPrefix<ClientRecord>('clients/')
  await store.delete(clients.filter(({ id }) => !needed.has(String(id))))
}
