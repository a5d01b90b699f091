import { Visit } from '../model/visit/Visit'
import { nextMarks, SAVED_AS, UNSAVED, valuesOf, type CachedDocument } from './cachedDocument'
import type { DocumentStore } from './DocumentStore'
import type { Owner } from './owner'
import type { PouchSaveManager, Savable } from './PouchSaveManager'
import { numberOf } from './QueueStore'

/**
 * What a carer has begun but not ended on the visit in a document: the visit or, for an additional carer, only their own part in
 * it. The rest belongs to the main carer, who has recorded newer data.
 */
export function unfinishedWorkOf(document: Pick<CachedDocument, '_id'>, { userId }: Owner): Savable | null {
  if (!document._id.startsWith('visits/')) return null
  const visit = new Visit(valuesOf(document))
  const work = visit.getActivityOf(userId) ?? visit
  return work.isStarted() ? work : null
}

/**
 * Puts visits that a carer has begun to document, but not saved, into the save queue for that carer. `unwritten` are documents
 * that are newer than the stored ones.
 */
export async function rescueUnfinishedWork(
  cache: DocumentStore,
  queue: PouchSaveManager,
  owner: Owner,
  unwritten: Pick<CachedDocument, '_id'>[],
) {
  const read = async (prefix: string) => {
    const stored = await cache.withPrefix<CachedDocument>(prefix)
    const unsaved = [
      ...stored.filter((document) => document[UNSAVED]),
      ...unwritten.filter(({ _id }) => _id.startsWith(prefix)),
    ]
    return [...new Map(unsaved.map((one) => [one._id, one])).values()]
  }
  for (const document of await read('visits/')) {
    const work = unfinishedWorkOf(document, owner)
    if (work) await queue.saveMe(work, owner)
  }
  const shifts = await read('workshifts/')
  if (shifts.length) await cache.update(begunReportsOf(owner), () => ({ shifts }))
}

/**
 * Reports of work shifts that a carer has begun. The office only accepts finished ones, so these wait on this device, separate
 * from the cached records, for the carer's next sign-in.
 */
const begunReportsOf = ({ root, userId }: Owner) =>
  `_local/begunReports ${userId} ${encodeURIComponent(root)}`

export async function restoreBegunReports(cache: DocumentStore, owner: Owner) {
  const _id = begunReportsOf(owner)
  const begun = await cache.find<{ shifts: CachedDocument[] }>(_id)
  if (!begun?.shifts.length) return
  for (const { _rev, ...shift } of begun.shifts)
    await cache.update(shift._id, (stored) => (stored ? null : shift))
  await cache.update(_id, () => ({ shifts: [] }))
}

/**
 * Restores waiting saves in the cache if it has an older state, because the app was killed in between, or another person's
 * sign-in has cleared the cache.
 */
export async function restoreQueuedWork(cache: DocumentStore, queue: PouchSaveManager, owner: Owner) {
  for (const [hash, entry] of await queue.queuedSaves()) {
    const _id = entry.method === 'POST' ? hash : entry.url
    if (entry.userId !== owner.userId || !/^(visits|workshifts)\//.test(_id)) continue
    const number = numberOf(entry)
    const stored = await cache.find<CachedDocument>(_id)
    if ((stored?.[SAVED_AS] ?? 0) >= number) continue
    const marks = nextMarks(stored, { [SAVED_AS]: number, [UNSAVED]: false })
    await cache.put({ ...entry.data, ...marks, _id, _rev: stored?._rev })
  }
}
