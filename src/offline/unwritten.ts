import { trackPouchError } from '../common/errorReports'
import { SAVED_AS, UNSAVED, valuesOf, type CachedDocument, type Marks } from './cachedDocument'
import { isUnderWay } from './isUnderWay'
import { isSameOwner, type Owner } from './owner'
import { numberOf, type PouchSaveManager } from './PouchSaveManager'

/**
 * What the store doesn't hold yet when a page goes. A page that closes waits for no store, but what is written here is
 * kept at once; the next page, or another that is open, brings it into the store.
 */
const key = 'vl_unwritten'
const thisPage = Math.random().toString(36).slice(2)

export type UnwrittenDocument = Pick<CachedDocument, '_id'> & Marks

export interface Unwritten {
  document: UnwrittenDocument
  /** A save of it was on its way into the queue, and may not have got there. */
  isSaving: boolean
}

type Kept = Record<string, { owner: Owner | null; entries: Unwritten[] }>

const read = () => JSON.parse(localStorage.getItem(key) ?? '{}') as Kept

function put(page: string, owner: Owner | null, entries: Unwritten[]) {
  const { [page]: _, ...kept } = read()
  if (entries.length) kept[page] = { owner, entries }
  if (Object.keys(kept).length) localStorage.setItem(key, JSON.stringify(kept))
  else localStorage.removeItem(key)
}

export function keepUnwritten(owner: Owner | null, entries: Unwritten[]) {
  try {
    put(thisPage, owner, entries)
  } catch (error) {
    trackPouchError('Last changes not kept', error)
  }
}

/** This page has written everything after all. */
export const forgetUnwritten = () => put(thisPage, null, [])

/**
 * Brings in what other pages have left. `write` stores a document of the owner's; what somebody else has not finished
 * goes into the save queue. A save is queued again: twice does no harm, not at all would.
 */
export async function takeUnwritten(
  present: Owner | null,
  queue: PouchSaveManager,
  write: (document: UnwrittenDocument) => Promise<void>,
) {
  for (const [page, { owner, entries }] of Object.entries(read())) {
    if (page === thisPage || !owner) continue
    const isOwn = present !== null && isSameOwner(owner, present)
    while (entries.length) {
      const { document, isSaving } = entries[0]!
      const values = valuesOf(document)
      if (isSaving || (!isOwn && isUnderWay(values))) {
        const save = { toJSON: () => values, url: () => document._id, id: Number(values.id) }
        const number = numberOf({ _id: await queue.saveMe(save, owner) })
        entries[0] = { document: { ...document, [SAVED_AS]: number, [UNSAVED]: false }, isSaving: false }
        put(page, owner, entries)
      }
      if (isOwn) await write(entries[0]!.document)
      entries.shift()
      put(page, owner, entries)
    }
  }
}
