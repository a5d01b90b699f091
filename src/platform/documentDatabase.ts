import idbAdapter from 'pouchdb-adapter-idb'
import PouchDB from 'pouchdb-core'
import { shell } from './device'

export type Database = PouchDB.Database<object>

interface SqliteStore {
  /** The database adapter for the shell's SQLite, and the name under which it registers. */
  plugin: PouchDB.Plugin
  adapter: string
}

declare global {
  interface VelmoraShell {
    sqlite?: SqliteStore
  }
}

type Opener = (name: string, revisions: number) => Database

/** Uses the phone's own SQLite if the shell offers it, and the browser's storage otherwise. */
const openOnDevice: Opener = (name, revisions) => {
  const sqlite = shell()?.sqlite
  if (sqlite) PouchDB.plugin(sqlite.plugin)
  return new PouchDB(name, {
    auto_compaction: true,
    revs_limit: revisions,
    ...(sqlite && { adapter: sqlite.adapter }),
  })
}

PouchDB.plugin(idbAdapter)

/**
 * PouchDB finds out whether it may store Blobs by storing one. In a private window of Safari its database then never opens.
 * Our documents contain no Blobs, so this refuses them at once, as browsers without this ability do.
 */
function refuseBlobs({ prototype }: typeof IDBObjectStore) {
  const { put } = prototype
  prototype.put = function (value: unknown, ...key) {
    if (value instanceof Blob) throw new DOMException('Blobs are not stored', 'DataCloneError')
    return put.call(this, value, ...key)
  }
}

if (globalThis.IDBObjectStore) refuseBlobs(IDBObjectStore)

let open = openOnDevice

/** Lets tests keep their documents elsewhere. */
export function setDatabaseOpener(next: Opener = openOnDevice) {
  open = next
}

export const openDatabase: Opener = (name, revisions) => open(name, revisions)

/** Saves wait while these are removed. The next deletion removes the rest. */
const mostForgotten = 500

/**
 * Removes what PouchDB keeps of each deleted document for databases that are synchronised, which ours aren't. Every search reads
 * it all: a year of sent saves would make an old phone slow.
 */
export async function forgetDeletedDocuments(name: string) {
  // The phone's own SQLite finds documents without that.
  if (!globalThis.indexedDB || shell()?.sqlite) return
  await new Promise<void>((resolve, reject) => {
    const opening = indexedDB.open(`_pouch_${name}`)
    // Only PouchDB may create the database.
    opening.onupgradeneeded = () => opening.transaction!.abort()
    opening.onerror = () => reject(opening.error)
    opening.onsuccess = () => {
      const database = opening.result
      const removal = database.transaction(['document-store', 'by-sequence'], 'readwrite')
      const documents = removal.objectStore('document-store')
      const contents = removal.objectStore('by-sequence')
      const deleted = documents.index('deletedOrLocal')
      const reading: IDBRequest<{ id: string; seq: number }[]> = deleted.getAll('1', mostForgotten)
      reading.onsuccess = () => {
        for (const { id, seq } of reading.result) {
          documents.delete(id)
          contents.delete(seq)
        }
      }
      removal.oncomplete = () => resolve()
      removal.onabort = () => reject(removal.error)
      // It closes when the removal has ended.
      database.close()
    }
  })
}
