import { trackPouchError } from '../common/errorReports'
import {
  SAVED_AS,
  thisPage,
  UNSAVED,
  valuesOf,
  withOwnChange,
  type CachedDocument,
  type Marks,
} from './cachedDocument'
import type { DocumentStore } from './DocumentStore'
import { isSameOwner, type Owner } from './owner'
import type { PouchSaveManager, Savable } from './PouchSaveManager'
import { numberOf } from './QueueStore'
import { unfinishedWorkOf } from './unfinishedWork'

/**
 * The carer's changes that aren't in the store yet, in local storage: a page that closes can't wait for the store, but local
 * storage is written at once. The next page, or another open one, moves them into the store.
 */
const key = 'vl_unwritten'

type UnwrittenDocument = Pick<CachedDocument, '_id'> & Marks

export interface Unwritten {
  document: UnwrittenDocument
  /** The hash of a save of the document that was being queued, and may not have reached the queue. */
  savedUnder: string | null
}

type Kept = Record<string, { owner: Owner; entries: Unwritten[] }>

function read(): Kept {
  try {
    return (JSON.parse(localStorage.getItem(key) ?? '{}') as Kept | null) ?? {}
  } catch (error) {
    trackPouchError('Last changes not readable', error)
    return {}
  }
}

function put(page: string, owner: Owner, entries: Unwritten[]) {
  const { [page]: _, ...kept } = read()
  if (entries.length) kept[page] = { owner, entries }
  if (Object.keys(kept).length) localStorage.setItem(key, JSON.stringify(kept))
  else localStorage.removeItem(key)
}

/** Replaces what this page has kept. */
export function keepUnwritten(owner: Owner, entries: Unwritten[]) {
  try {
    put(thisPage, owner, entries)
  } catch (error) {
    trackPouchError('Last changes not kept', error)
  }
}

export const hasKeptUnwritten = () => thisPage in read()

/** The last state of a record that a page has left behind, for when the store can't be read. */
export function findUnwritten(_id: string, present: Owner) {
  const left = Object.values(read()).filter(({ owner }) => isSameOwner(owner, present))
  const documents = left.flatMap(({ entries }) => entries.map(({ document }) => document))
  return documents.filter((document) => document._id === _id).at(-1)
}

/**
 * Takes over what other pages have left behind, unless the store already has it. Another user's unfinished work goes into the
 * save queue. So does a save that may not have got there: sending it twice does no harm, losing it would.
 */
export async function takeUnwritten(present: Owner, store: DocumentStore, queue: PouchSaveManager) {
  for (const [page, { owner, entries }] of Object.entries(read())) {
    if (page === thisPage) continue
    // The store holds only the documents of its present owner.
    const ownStore = isSameOwner(owner, present) ? store : null
    for (const [place, entry] of entries.entries()) {
      const later = entries.slice(place + 1)
      const document = await queueSave(entry, owner, ownStore, queue)
      // If the app is closed now, the next page knows of the save.
      if (document !== entry.document) put(page, owner, [{ document, savedUnder: null }, ...later])
      const values = valuesOf(document)
      await ownStore?.update<CachedDocument>(document._id, (stored) =>
        withOwnChange(stored, values, document),
      )
      put(page, owner, later)
    }
  }
}

/** Queues a save of the document if it needs one. Returns the document as it is afterwards. */
async function queueSave(
  { document, savedUnder }: Unwritten,
  owner: Owner,
  ownStore: DocumentStore | null,
  queue: PouchSaveManager,
): Promise<UnwrittenDocument> {
  const stored = await ownStore?.find<CachedDocument>(document._id)
  // Earlier notes that couldn't be read when the carer saved belong to the save too.
  const state = withOwnChange(stored, valuesOf(document), document)
  if (!state) return document
  const newest = { ...state, _id: document._id }
  const unfinished = ownStore ? null : unfinishedWorkOf(newest, owner)
  const save = savedUnder ? saveOf(newest, savedUnder) : unfinished
  if (!save) return document
  const number = numberOf({ _id: await queue.saveMe(save, owner) })
  // As after every save, nothing has been changed yet.
  const since = 'before' in document && { before: {} }
  return { ...newest, ...since, [SAVED_AS]: number, [UNSAVED]: false }
}

function saveOf(document: UnwrittenDocument, hash: string): Savable {
  const values = valuesOf(document)
  return {
    id: Number(values.id),
    url: () => document._id,
    toJSON: () => values,
    getCacheHash: () => hash,
  }
}
