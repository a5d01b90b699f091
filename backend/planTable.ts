import { now } from '../src/common/clock'
import { type Column, type Store, type Stored, Table } from './store'

/** Each change gets a later time than the last one, even if the clock was put back. */
const remember = `insert into plan_changes
  values (?, max(?, (select ifnull(max(changedAt), 0) + 1 from plan_changes)))
  on conflict (startsAt) do update set changedAt = excluded.changedAt`

/**
 * Records that planning boards show but their poll doesn't list. Remembers when one was last changed or deleted, by the
 * time at which it begins, so that next month's plans don't reload today's boards: `Visits.seriesChangedBefore` reads it.
 */
export class PlanTable<T extends Stored> extends Table<T> {
  readonly #tell: (record: T | undefined) => void

  constructor(
    store: Store,
    name: string,
    startOf: (record: T) => number,
    columns: Record<string, (record: T) => Column>,
  ) {
    super(store, name, columns)
    store.run('create table if not exists plan_changes (startsAt integer primary key, changedAt integer)')
    this.#tell = (record) => record && store.run(remember, [startOf(record), now()])
  }

  override insert(record: Omit<T, 'id'> & { id?: number | null }) {
    const stored = super.insert(record)
    this.#tell(stored)
    return stored
  }

  override update(record: T) {
    this.#tell(this.get(record.id))
    this.#tell(record)
    return super.update(record)
  }

  override delete(id: number) {
    this.#tell(this.get(id))
    super.delete(id)
  }
}
