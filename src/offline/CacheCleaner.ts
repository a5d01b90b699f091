import { now } from '../common/clock'
import { TIME_DAY, TIME_MINUTE } from '../common/constants'
import { getDateStart } from '../common/dates'
import { trackPouchError } from '../common/errorReports'
import { reqres } from '../common/events'
import { Logger } from '../common/logger'
import type { ClientRecord } from '../model/client/ClientRecord'
import type { VisitRecord } from '../model/visit/VisitRecord'
import type { WorkShiftRecord } from '../model/work/WorkRecord'
import { UNSAVED, type Marks } from './cachedDocument'
import type { DocumentStore } from './DocumentStore'
import { isVisitNeeded } from './isUnderWay'
import { cleanLastFetchTimesBetweenRange, visitFetchTimes, workShiftFetchTimes } from './lastFetchTimes'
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

/** Keeps the cache small: only visits and work shifts around today stay, and the clients of these visits. */
export async function cleanupOldVisitData(): Promise<void> {
  const last = localStorage.getItem(LastCacheCleanupTimeKey)
  // A clock that was set back must not delay the next clean-up for long.
  if (last !== null && Math.abs(now() - Number(last)) < CacheCleanupCycle) {
    Logger.info(`Cache cleanup: the last one was at ${new Date(Number(last)).toISOString()}`)
    return
  }
  const store = await pouchManager.getDB()
  const today = getDateStart(now()).getTime()
  const from = today - MaxAgeForVisitsBefore
  const to = today + TIME_DAY + MaxAgeForVisitAfter
  const isOld = ({ plannedStartTime: start }: { plannedStartTime?: number | null }) =>
    start !== undefined && ((start ?? 0) < from || (start ?? 0) >= to)

  try {
    const queued = await pouchManager.queue.queuedSaves()
    // A work shift that a carer has begun to report, or that the back end doesn't have yet, stays however old it is.
    await clean<WorkShiftRecord & Marks>(store, 'workshifts', (shift) => {
      const { recurrenceId, origSlotStart } = shift.recurrenceInfo ?? {}
      return !isOld(shift) || !!shift[UNSAVED] || queued.has(`workshifts/${recurrenceId}/at/${origSlotStart}`)
    })
    // So does a visit that a carer hasn't ended, or that the back end doesn't have yet.
    const visits = await clean<VisitRecord>(
      store,
      'visits',
      (visit) => !isOld(visit) || isVisitNeeded(visit, queued),
    )
    if (visits) {
      const clients = new Set(visits.map((visit) => String(visit.client_id)))
      await clean<ClientRecord>(store, 'clients', ({ id }) => clients.has(String(id)))
    }
  } catch (error) {
    trackPouchError('Cache cleanup, cleaning old data failed: ', error)
  }
  cleanLastFetchTimesBetweenRange(visitFetchTimes, from, to)
  cleanLastFetchTimesBetweenRange(workShiftFetchTimes, from, to)
  localStorage.setItem(LastCacheCleanupTimeKey, String(now()))
}

reqres.setHandler('cache:clean', cleanupOldVisitData)

/** Deletes the documents of one kind that aren't needed, and returns the others. Undefined if that failed. */
async function clean<T extends object>(
  store: DocumentStore,
  kind: string,
  isNeeded: (document: T) => boolean,
): Promise<T[] | undefined> {
  const start = now()
  try {
    const documents = await store.withPrefix<T>(`${kind}/`)
    const needed = new Set<T>(documents.filter(isNeeded))
    await store.delete(documents.filter((document) => !needed.has(document)))
    const counts = `${documents.length} read, ${documents.length - needed.size} deleted`
    Logger.info(`Cache cleanup, ${kind}: ${counts} in ${now() - start} ms`)
    return [...needed]
  } catch (error) {
    trackPouchError(`Cache cleanup, Remove ${kind} failed: `, error)
    return undefined
  }
}
