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

let open = openOnDevice

/** Lets tests keep their documents elsewhere. */
export function setDatabaseOpener(next: Opener = openOnDevice) {
  open = next
}

export const openDatabase: Opener = (name, revisions) => open(name, revisions)
