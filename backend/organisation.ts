import type { PropertyRecord, SettingsRecord } from '../src/model/settings/SettingsRecord'
import type { Store, Table } from './store'

export type StoredSettings = Omit<SettingsRecord, 'timeZoneOffset' | 'visitTypes'> & {
  id: number
  /** When the organisation began to use the system. */
  createdAt: number
}

/** The organisation's settings record and its properties, for every resource. */
export class Organisation {
  readonly #store: Store
  readonly #table: Table<StoredSettings>
  #read: { changes: number; json: string; record: StoredSettings } | null = null

  constructor(store: Store) {
    this.#store = store
    this.#table = store.table<StoredSettings>('settings')
  }

  /** The one settings record; don't change it in place. */
  get record(): Readonly<StoredSettings> {
    const { changes } = this.#store
    if (this.#read?.changes === changes) return this.#read.record
    const json = this.#store.all('select json from settings limit 1')[0]?.json as string | undefined
    if (!json) throw new Error('The organisation has no settings yet')
    const record = this.#read?.json === json ? this.#read.record : this.#table.all()[0]!
    this.#read = { changes, json, record }
    return record
  }

  get exists() {
    return this.#table.count > 0
  }

  save(record: Omit<StoredSettings, 'id'> & { id?: number | null }) {
    return this.exists ? this.#table.update({ ...record, id: this.record.id }) : this.#table.insert(record)
  }

  /** The time zone by which all calendar days are counted. */
  get zone() {
    return this.record.timezone
  }

  property(name: string) {
    return this.record.properties.find((property: PropertyRecord) => property.name === name)?.value
  }

  /** A switch is on for "true" or "1". */
  isOn(name: string) {
    return ['true', '1'].includes(this.property(name)?.trim() ?? '')
  }

  number(name: string, otherwise: number) {
    const value = Number.parseFloat(this.property(name) ?? '')
    return Number.isFinite(value) ? value : otherwise
  }

  /** As on the phone, 0 or less means the usual amount. */
  amount(name: string, usual: number) {
    const value = this.number(name, usual)
    return value > 0 ? value : usual
  }
}
