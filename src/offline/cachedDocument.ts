import type { Document } from './DocumentStore'

/** A mark on the document of a record that holds changes of the carer's which are in no queued save yet. */
export const UNSAVED = 'vl_unsaved'
/** The number of the last queued save that a document holds. */
export const SAVED_AS = 'vl_savedAs'

interface Marks {
  [UNSAVED]?: boolean
  [SAVED_AS]?: number
}

/** A record's document in the cache. */
export type CachedDocument = Record<string, unknown> & Marks & Required<Document>

export const marksOf = (document: CachedDocument | undefined): Marks => ({
  [UNSAVED]: document?.[UNSAVED],
  [SAVED_AS]: document?.[SAVED_AS],
})

/** The record's own values, without what belongs to the store. */
export function valuesOf(document: object): Record<string, unknown> {
  const { _id, _rev, [UNSAVED]: _unsaved, [SAVED_AS]: _savedAs, ...values } = document as CachedDocument
  return values
}
