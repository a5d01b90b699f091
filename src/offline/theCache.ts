import { PouchManager } from './PouchManager'

/** The one cache of this page, with its save queue. */
export const pouchManager = new PouchManager()
