import { createHash } from 'node:crypto'
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { deserialize, serialize } from 'node:v8'
import type { SQLiteValue } from 'node-sqlite3-wasm'
import { now, setTime } from '../src/common/clock'
import { Store } from './store'

/** What a store holds, table by table. */
interface Copy {
  /** What is stored is never younger than the clock. */
  time: number
  version: number
  parts: { name: string; sql: string; rows: SQLiteValue[][] }[]
}

/** SQLite takes so many values at once. */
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

/** A store as it was after the same preparation earlier in this run, and a way to keep this one for the next. */
export function preparedStore(settings: object, steps: { name: string }[]) {
  const names = steps.map(({ name }) => name)
  // What a step without a name does, only its test knows.
  if (!names.every(Boolean)) return { store: new Store(), isPrepared: false, keep: () => undefined }
  const mark = createHash('sha1')
    .update(JSON.stringify([settings, names]))
    .digest('hex')
  const file = join(process.env.PREPARED_STORES!, mark)
  const isPrepared = existsSync(file)
  const store = isPrepared ? storeFrom(deserialize(readFileSync(file)) as Copy) : new Store()
  const keep = () => {
    // Others may be making the same one: each file appears whole.
    writeFileSync(`${file}.${process.pid}`, serialize(copyOf(store)))
    renameSync(`${file}.${process.pid}`, file)
  }
  return { store, isPrepared, keep }
}
