import { trackPouchError } from '../common/errorReports'
import { isSameOwner, type Owner } from './owner'
import type { CachedDocument } from './cachedDocument'

/**
 * What the store doesn't hold yet when the page goes. A page that closes waits for no store, but what is written here
 * is kept at once; the next start brings it into the store.
 */
const key = 'vl_unwritten'

type Unwritten = Pick<CachedDocument, '_id'>

export function keepUnwritten(owner: Owner | null, documents: Unwritten[]) {
  if (!documents.length) return
  try {
    localStorage.setItem(key, JSON.stringify({ owner, documents }))
  } catch (error) {
    trackPouchError('Last changes not kept', error)
  }
}

export function readUnwritten(owner: Owner | null): Unwritten[] {
  const kept = JSON.parse(localStorage.getItem(key) ?? 'null') as {
    owner: Owner
    documents: Unwritten[]
  } | null
  return kept && owner && isSameOwner(kept.owner, owner) ? kept.documents : []
}

export const forgetUnwritten = () => localStorage.removeItem(key)
