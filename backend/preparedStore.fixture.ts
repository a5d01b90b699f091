import { createHash } from 'node:crypto'
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { deserialize, serialize } from 'node:v8'
import type { SQLiteValue } from 'node-sqlite3-wasm'
import { now, setTime } from '../src/common/clock'
import { Store } from './store'

/** What a store holds, table by table. */
interface Copy {
  /** The clock is set to this time, so that nothing stored is newer. */
  time: number
  version: number
  parts: { name: string; sql: string; rows: SQLiteValue[][] }[]
}

/** About as many values as SQLite takes at once. */
const mostValues = 30_000

function copyOf(store: Store): Copy {
  const parts = store.all(
    `select name, type, iif(name = 'sqlite_sequence', '', sql) as sql from sqlite_master where sql is not null
     order by type = 'index'`,
  )
  return {
    time: now(),
    version: Number(store.all('pragma user_version')[0]!.user_version),
    parts: parts.map(({ name, type, sql }) => ({
      name: String(name),
      sql: String(sql),
      rows: type === 'table' ? store.all(`select * from "${String(name)}"`).map(Object.values) : [],
    })),
  }
}

function storeFrom({ time, version, parts }: Copy) {
  setTime(time)
  const store = new Store()
  const present = new Set(store.all('select name from sqlite_master').map(({ name }) => name))
  store.transaction(() => {
    for (const { name, sql, rows } of parts) {
      if (sql && !present.has(name)) store.run(sql)
      const width = rows[0]?.length ?? 1
      const most = Math.floor(mostValues / width)
      for (let first = 0; first < rows.length; first += most) {
        const some = rows.slice(first, first + most)
        const places = some.map((row) => `(${row.map(() => '?').join()})`)
        store.run(`insert into "${name}" values ${places.join()}`, some.flat())
      }
    }
  })
  store.run(`pragma user_version = ${version}`)
  return store
}

/** A store that the same steps prepared earlier in this test run, or a new one and a way to keep it for the next test. */
export function preparedStore(settings: object, steps: { name: string }[]) {
  const names = steps.map(({ name }) => name)
  // Steps without a name can't be told apart.
  if (!names.every(Boolean)) return { store: new Store(), isPrepared: false, keep: () => undefined }
  const mark = createHash('sha1')
    .update(JSON.stringify([settings, names]))
    .digest('hex')
  const file = join(process.env.PREPARED_STORES!, mark)
  const isPrepared = existsSync(file)
  const store = isPrepared ? storeFrom(deserialize(readFileSync(file)) as Copy) : new Store()
  const keep = () => {
    // Other processes may be writing the same file: renaming makes it appear complete.
    writeFileSync(`${file}.${process.pid}`, serialize(copyOf(store)))
    renameSync(`${file}.${process.pid}`, file)
  }
  return { store, isPrepared, keep }
}
