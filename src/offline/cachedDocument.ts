import type { Document } from './DocumentStore'

/** A mark on the document of a record that holds changes of the carer's which are in no queued save yet. */
export const UNSAVED = 'vl_unsaved'
/** The number of the last queued save that a document holds. */
export const SAVED_AS = 'vl_savedAs'

export interface Marks {
  [UNSAVED]?: boolean
  [SAVED_AS]?: number
}

/** A record's document in the cache. */
export type CachedDocument = Record<string, unknown> & Marks & Required<Document>

export const marksOf = (document: CachedDocument | undefined): Marks => ({
  [UNSAVED]: document?.[UNSAVED],
  [SAVED_AS]: document?.[SAVED_AS],
})

/** The marks of a document that is written anew. Another tab may have saved the record later than this one. */
export const nextMarks = (stored: CachedDocument | undefined, own: Marks): Marks => ({
  ...marksOf(stored),
  ...own,
  [SAVED_AS]: Math.max(stored?.[SAVED_AS] ?? 0, own[SAVED_AS] ?? 0) || undefined,
})

/** The record's own values, without what belongs to the store. */
export function valuesOf(document: object): Record<string, unknown> {
  const { _id, _rev, [UNSAVED]: _unsaved, [SAVED_AS]: _savedAs, ...values } = document as CachedDocument
  return values
}
