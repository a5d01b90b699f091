import { trackPouchError } from '../common/errorReports'
import { SAVED_AS, UNSAVED, valuesOf, type CachedDocument, type Marks } from './cachedDocument'
import { isSameOwner, type Owner } from './owner'
import { numberOf, type PouchSaveManager } from './PouchSaveManager'

/**
 * What the store doesn't hold yet when the page goes. A page that closes waits for no store, but what is written here
 * is kept at once; the next start brings it into the store.
 */
const key = 'vl_unwritten'

type UnwrittenDocument = Pick<CachedDocument, '_id'> & Marks

export interface Unwritten {
  document: UnwrittenDocument
  /** A save of it was on its way into the queue, and may not have got there. */
  isSaving: boolean
}

export function keepUnwritten(owner: Owner | null, entries: Unwritten[]) {
  if (!entries.length) return
  try {
    localStorage.setItem(key, JSON.stringify({ owner, entries }))
  } catch (error) {
    trackPouchError('Last changes not kept', error)
  }
}

/** The documents as they must be written. A save is queued again: twice does no harm, not at all would. */
export async function takeUnwritten(owner: Owner | null, queue: PouchSaveManager) {
  const kept = JSON.parse(localStorage.getItem(key) ?? 'null') as {
    owner: Owner
    entries: Unwritten[]
  } | null
  if (!kept || !owner || !isSameOwner(kept.owner, owner)) return []
  const documents: UnwrittenDocument[] = []
  for (const { document, isSaving } of kept.entries) {
    if (!isSaving) {
      documents.push(document)
      continue
    }
    const values = valuesOf(document)
    const save = { toJSON: () => values, url: () => document._id, id: Number(values.id) }
    documents.push({
      ...document,
      [SAVED_AS]: numberOf({ _id: await queue.saveMe(save, owner) }),
      [UNSAVED]: false,
    })
  }
  return documents
}

export const forgetUnwritten = () => localStorage.removeItem(key)
