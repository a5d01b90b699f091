import { SAVED_AS, UNSAVED, valuesOf, type CachedDocument } from './cachedDocument'
import type { DocumentStore } from './DocumentStore'
import { isUnderWay } from './isUnderWay'
import type { Owner } from './owner'
import { numberOf, type PouchSaveManager } from './PouchSaveManager'

/**
 * Puts the visits that somebody has begun to document, and not saved, into the save queue, for those to whom they
 * belong. `unwritten` are records by address that are newer than their documents.
 */
export async function rescueUnfinishedWork(
  cache: DocumentStore,
  queue: PouchSaveManager,
  owner: Owner,
  unwritten: Map<string, Record<string, unknown>>,
) {
  const documents = await cache.withPrefix<CachedDocument>('visits/')
  const unsaved = documents.filter((document) => document[UNSAVED])
  const visits = new Map([...unsaved.map((one) => [one._id, valuesOf(one)] as const), ...unwritten])
  for (const [url, visit] of visits) {
    if (!isUnderWay(visit)) continue
    await queue.saveMe({ toJSON: () => visit, url: () => url, id: Number(visit.id) }, owner)
  }
}

/**
 * Brings saves that still wait back into the cache where it holds an older state: the app was killed in between, or
 * another person's sign-in has cleared the cache.
 */
export async function restoreQueuedWork(cache: DocumentStore, queue: PouchSaveManager, owner: Owner) {
  for (const [hash, entry] of await queue.queuedSaves()) {
    const _id = entry.method === 'POST' ? hash : entry.url
    if (entry.userId !== owner.userId || !/^(visits|workshifts)\//.test(_id)) continue
    const number = numberOf(entry)
    const stored = await cache.find<CachedDocument>(_id)
    if ((stored?.[SAVED_AS] ?? 0) >= number) continue
    await cache.put({ ...entry.data, _id, _rev: stored?._rev, [SAVED_AS]: number })
  }
}
