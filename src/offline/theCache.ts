import { PouchManager } from './PouchManager'
import './QuotaManagement'

/** The one cache of this page, with its save queue. */
export const pouchManager = new PouchManager()
