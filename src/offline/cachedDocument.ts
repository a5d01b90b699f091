import type { Document } from './DocumentStore'
import { joinEarlier } from './joinEarlier'

/** Marks a document with changes by the carer that aren't in a queued save yet. */
export const UNSAVED = 'vl_unsaved'
/** The number of the last queued save that is included in a document. */
export const SAVED_AS = 'vl_savedAs'
/** The last change of each page (tab, or start of the app) that is included in a document. */
export const CHANGES = 'vl_changes'

/** Marks changes that were made while the copy on the device could not be read. */
export const UNREAD = 'vl_unread'

export const thisPage = Math.random().toString(36).slice(2)

export interface Marks {
  [UNSAVED]?: boolean
  [SAVED_AS]?: number
  [CHANGES]?: Record<string, number>
  [UNREAD]?: boolean
}

/** A record's document in the cache. */
export type CachedDocument = Record<string, unknown> & Marks & Required<Document>

/** The marks of a document that is being rewritten. Another tab may have saved the record later than this one. */
export const nextMarks = (stored: CachedDocument | undefined, own: Marks): Marks => ({
  [UNSAVED]: own[UNSAVED] ?? stored?.[UNSAVED],
  [SAVED_AS]: Math.max(stored?.[SAVED_AS] ?? 0, own[SAVED_AS] ?? 0) || undefined,
  [CHANGES]: { ...stored?.[CHANGES], ...own[CHANGES] },
})

/** Whether the carer has changed the record on this device. */
export const isOwnWork = (stored: Marks | undefined) =>
  Object.keys(stored?.[CHANGES] ?? {}).length > 0 || stored?.[SAVED_AS] !== undefined

/**
 * Whether the document already includes a state with these marks. It may then be even newer: another tab has taken over what this
 * one could not write in time, and continued from there.
 */
function isHeldIn(stored: CachedDocument | undefined, own: Marks) {
  const changes = Object.entries(own[CHANGES] ?? {})
  const held = stored?.[CHANGES] ?? {}
  return (
    changes.length > 0 &&
    changes.every(([page, last]) => (held[page] ?? -1) >= last) &&
    (stored?.[SAVED_AS] ?? 0) >= (own[SAVED_AS] ?? 0)
  )
}

/**
 * The document with a state that the carer has changed, or null if it already includes that. What was recorded while the document
 * couldn't be read is joined with it.
 */
export function withOwnChange(stored: CachedDocument | undefined, values: object, marks: Marks) {
  if (isHeldIn(stored, marks)) return null
  const joined = marks[UNREAD] && stored && joinEarlier(valuesOf(stored), values)
  return { ...values, ...joined, ...nextMarks(stored, marks) }
}

/** The record's own values, without the store's fields. */
export function valuesOf(document: object): Record<string, unknown> {
  const {
    _id,
    _rev,
    [UNSAVED]: _unsaved,
    [SAVED_AS]: _savedAs,
    [CHANGES]: _changes,
    [UNREAD]: _unread,
    ...values
  } = document as CachedDocument
  return values
}
