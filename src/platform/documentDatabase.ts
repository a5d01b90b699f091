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
