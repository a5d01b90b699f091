import sqlite, { type SQLiteValue } from 'node-sqlite3-wasm'
import { now } from '../src/common/clock'
import { takeDataFile } from './dataFileOwner'

type Row = Record<string, SQLiteValue>
export type Column = number | string | null | undefined

export interface Stored {
  id: number
}

/** Ids as text for a column. */
export const idList = (ids: (number | null)[] | undefined) => (ids?.length ? `,${ids.join()},` : null)

/** The condition for records that list an id in such a column. It reads only the index of that column. */
export const lists = (table: string, column: string) =>
  `id in (select id from "${table}" where "${column}" > '' and instr("${column}", ',' || ? || ','))`

/** The records of one kind. Each is stored as JSON, with columns for what is searched. */
export class Table<T extends Stored> {
  readonly #store: Store
  readonly #name: string
  readonly #columns: [string, (record: T) => Column][]

  constructor(store: Store, name: string, columns: Record<string, (record: T) => Column>) {
    this.#store = store
    this.#name = name
    this.#columns = Object.entries(columns)
    const more = this.#columns.map(([column]) => `, "${column}"`).join('')
    store.run(
      `create table if not exists "${name}" (id integer primary key autoincrement, json text not null${more})`,
    )
    store.transaction(() => this.#addColumns())
    for (const [column] of this.#columns) {
      store.run(`create index if not exists "${name}_${column}" on "${name}" ("${column}")`)
    }
  }

  /** A data file of an earlier build may lack columns; one without a version may have some that were never filled. */
  #addColumns() {
    const present = new Set(this.#store.all(`pragma table_info("${this.#name}")`).map(({ name }) => name))
    const missing = this.#columns.filter(([column]) => !present.has(column))
    for (const [column] of missing) this.#store.run(`alter table "${this.#name}" add column "${column}"`)
    if (missing.length || !this.#store.version) this.fillColumns()
  }

  /** Corrects columns that an earlier build filled by other rules. */
  fillColumns() {
    for (const row of this.#rows()) {
      const record = this.#record(row)
      const wrong = this.#columns.filter(([column, read]) => (read(record) ?? null) !== row[column])
      if (!wrong.length) continue
      const sets = wrong.map(([column]) => `"${column}" = ?`).join(', ')
      const values = wrong.map(([, read]) => read(record) ?? null)
      this.#store.run(`update "${this.#name}" set ${sets} where id = ?`, [...values, record.id])
    }
  }

  /** Reads in pieces: a year of visits doesn't fit into memory. */
  *#rows(condition = '1', values: Column[] = []): Generator<Row> {
    const sql = `select * from "${this.#name}" where id > ? and (${condition}) order by id limit 1000`
    for (let last = -1; ;) {
      const rows = this.#store.all(sql, [last, ...values.map((value) => value ?? null)])
      if (!rows.length) return
      yield* rows
      last = Number(rows.at(-1)!.id)
    }
  }

  #record = (row: Row): T => ({ ...(JSON.parse(row.json as string) as T), id: Number(row.id) })

  get(id: number | null | undefined): T | undefined {
    return id == null ? undefined : this.where('id = ?', id)[0]
  }

  all(): T[] {
    return this.where('1')
  }

  /** The records that meet a condition on the columns, sorted by id. Pass values only as parameters. */
  where(condition: string, ...values: Column[]): T[] {
    const rows = this.#store.all(
      `select id, json from "${this.#name}" where ${condition} order by id`,
      values.map((value) => value ?? null),
    )
    return rows.map(this.#record)
  }

  /** The same, one by one, however many there are. */
  *each(condition: string, ...values: Column[]): Generator<T> {
    for (const row of this.#rows(condition, values)) yield this.#record(row)
  }

  /** Stores a new record; without an id it gets the next one. */
  insert(record: Omit<T, 'id'> & { id?: number | null }): T {
    const { columns, values } = this.#row(record as T)
    const names = ['id', ...columns].map((column) => `"${column}"`).join(', ')
    const places = ['id', ...columns].map(() => '?').join(', ')
    const result = this.#store.run(`insert into "${this.#name}" (${names}) values (${places})`, [
      record.id ?? null,
      ...values,
    ])
    return { ...record, id: Number(result.lastInsertRowid) } as T
  }

  update(record: T): T {
    const { columns, values } = this.#row(record)
    const sets = columns.map((column) => `"${column}" = ?`).join(', ')
    this.#store.run(`update "${this.#name}" set ${sets} where id = ?`, [...values, record.id])
    return record
  }

  delete(id: number) {
    this.#store.run(`delete from "${this.#name}" where id = ?`, [id])
  }

  get count() {
    return Number(this.#store.all(`select count(*) as n from "${this.#name}"`)[0]!.n)
  }

  #row(record: T) {
    return {
      columns: ['json', ...this.#columns.map(([column]) => column)],
      values: [JSON.stringify(record), ...this.#columns.map(([, read]) => read(record) ?? null)],
    }
  }
}

/** What an SQLite error says about the data file. For a failed write SQLite gives no reason, so the disk counts as full. */
export function dataFileFault(error: unknown) {
  const message = error instanceof sqlite.SQLite3Error ? error.message : ''
  if (/malformed|not a database/.test(message)) return 'damaged'
  const isFull = /disk is full|disk I\/O/.test(message) || (error as NodeJS.ErrnoException).code === 'ENOSPC'
  return isFull ? 'full' : null
}

/** All data of the back end, in one SQLite file that only one process can hold at a time. */
export class Store {
  readonly #db: InstanceType<typeof sqlite.Database>
  readonly #release: () => void
  #depth = 0
  /** Grows with each change, and when one is undone: as long as it is the same, data read before is still current. */
  changes = 0

  /** Without a file the records live in memory (tests). */
  constructor(file?: string) {
    this.#release = file ? takeDataFile(file) : () => undefined
    try {
      this.#db = new sqlite.Database(file ?? ':memory:')
      this.#db.exec('pragma locking_mode = exclusive')
      // 64 MB: reads from the file are slow here.
      this.#db.exec('pragma cache_size = -64000')
      this.#db.exec('create table if not exists counters (kind text primary key, last integer)')
    } catch (error) {
      this.#release()
      throw error
    }
  }

  /** The version of the data file: the number of updates that have been applied to it. */
  get version() {
    return Number(this.all('pragma user_version')[0]!.user_version)
  }

  set version(version: number) {
    this.run(`pragma user_version = ${version}`)
  }

  table<T extends Stored>(name: string, columns: Record<string, (record: T) => Column> = {}) {
    return new Table<T>(this, name, columns)
  }

  /** The next id for parts inside records (elements of services, prices); never the same one twice. */
  nextId(kind: string) {
    const sql =
      'insert into counters values (?, 1) on conflict (kind) do update set last = last + 1 returning last'
    return Number(this.all(sql, [kind])[0]!.last)
  }

  /**
   * Begins the ids of new records at the current time. If an older copy of the data file was put back before this start,
   * phones still know the records made since, and what they send must not reach others.
   */
  skipIds() {
    this.run(`insert into sqlite_sequence select name, 0 from sqlite_master
      where sql like '%autoincrement%' and name not in (select name from sqlite_sequence)`)
    this.run('update sqlite_sequence set seq = max(seq, ?)', [now()])
    // Of the parts inside records, phones name only the elements of services.
    const sql =
      "insert into counters values ('serviceElement', ?) on conflict (kind) do update set last = max(last, excluded.last)"
    this.run(sql, [now()])
  }

  run(sql: string, values: SQLiteValue[] = []) {
    this.changes++
    return this.#db.run(sql, values)
  }

  all(sql: string, values: SQLiteValue[] = []): Row[] {
    return this.#db.all(sql, values) as Row[]
  }

  /**
   * Does all of the work or none, even inside another transaction that goes on after its failure. Requests are handled
   * without a pause in between, so no two of them mix.
   */
  transaction<T>(work: () => T): T {
    const name = `part${this.#depth}`
    const [begin, end, undo] = this.#depth
      ? [`savepoint ${name}`, `release ${name}`, `rollback to ${name}; release ${name}`]
      : ['begin immediate', 'commit', 'rollback']
    this.#db.exec(begin)
    this.#depth++
    try {
      const result = work()
      this.#db.exec(end)
      return result
    } catch (error) {
      // On a full disk, SQLite has undone it already.
      if (this.#db.inTransaction) this.#db.exec(undo)
      this.changes++
      throw error
    } finally {
      this.#depth--
    }
  }

  close() {
    this.#db.close()
    this.#release()
  }
}
