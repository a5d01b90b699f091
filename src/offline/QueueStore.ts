import type { SavedChange } from '../model/visit/changedFields'
import { DocumentStore, isConflict, VL_SaveQueue_DB_Name, type Document } from './DocumentStore'
import type { Owner } from './owner'

/** A save of a record, with its owner. It is only sent to that organisation's back end. */
export interface Entry extends Owner {
  method: 'PUT' | 'POST'
  url: string
  hash: string
  createdAt: number
  data: Record<string, unknown>
  /** Only for a visit. */
  change?: SavedChange
}

export type StoredEntry = Entry & Required<Document>

const prefix = 'sq_'
export const numberOf = (entry: Pick<Document, '_id'>) => Number(entry._id.slice(prefix.length))

/** The keys of the copies in local storage begin with this. */
const copies = 'vl_copy_'
/** In characters. Local storage has room for five million, and nobody can sign in if it is full. */
const mostCopied = 2_000_000

const forgetCopy = (id: string) => localStorage.removeItem(copies + id)

function copiedIds() {
  const keys = Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? '')
  return keys.filter((key) => key.startsWith(copies)).map((key) => key.slice(copies.length))
}

/** Returns whether there was room for the copy. */
function copy(id: string, entry: Entry) {
  const text = JSON.stringify(entry)
  const lengths = copiedIds().map((other) => localStorage.getItem(copies + other)?.length ?? 0)
  if (lengths.reduce((sum, length) => sum + length, text.length) > mostCopied) return false
  try {
    localStorage.setItem(copies + id, text)
    return true
  } catch (error) {
    console.error('Waiting save not copied:', error)
    return false
  }
}

/**
 * The saves that wait on this device, each under a number. They also have copies in local storage: a full disk can damage the
 * store, and Chromium then replaces it by an empty one, at once or at its next start.
 */
export class QueueStore {
  readonly #store = new DocumentStore(VL_SaveQueue_DB_Name, 25)
  /** The ids of saves that were sent. On a full disk they stay in the store, because their deletion fails. */
  readonly #sent = new Set<string>()

  async read(): Promise<StoredEntry[]> {
    const copied = copiedIds()
    const entries = await this.#store.withPrefix<Entry>(prefix)
    const gone = copied.filter((id) => !entries.some(({ _id }) => _id === id))
    if (gone.length && !(await this.#store.find('counter'))) {
      await this.#restore(copied)
      return this.read()
    }
    // They were sent, but the app was closed before it could remove their copies.
    gone.forEach(forgetCopy)
    // A sign-in has cleared local storage, or the app was closed before it could copy them.
    const lacking = entries.filter(({ _id }) => !copied.includes(_id) && !this.#sent.has(_id))
    for (const entry of lacking) if (!copy(entry._id, entry)) break
    return entries
  }

  /** Writes the entry under the next number. If another tab takes the same number, it tries the following one. */
  async add(entry: Entry): Promise<string> {
    for (;;) {
      const counter = await this.#store.find<{ count: number }>('counter')
      const copied = counter ? [] : copiedIds()
      if (copied.length) {
        await this.#restore(copied)
        continue
      }
      const count = Number(counter?.count ?? 1) + 1
      const _id = `${prefix}${count}`
      try {
        await this.#store.put({ ...counter, _id: 'counter', count })
        await this.#store.put({ _id, ...entry })
        copy(_id, entry)
        return _id
      } catch (error) {
        if (!isConflict(error)) throw error
      }
    }
  }

  async delete(entries: StoredEntry[]) {
    // First the copies: if the deletion fails and the browser then empties the store, they would bring the saves back.
    for (const { _id } of entries) {
      this.#sent.add(_id)
      forgetCopy(_id)
    }
    await this.#store.delete(entries)
  }

  /** Writes the copies into an empty store. The counter comes last: as long as it is missing, this is repeated. */
  async #restore(ids: string[]) {
    for (const id of ids) {
      const entry = JSON.parse(localStorage.getItem(copies + id) ?? 'null') as Entry | null
      await this.#store.update(id, (stored) => (stored ? null : entry))
    }
    const count = Math.max(...ids.map((_id) => numberOf({ _id })))
    await this.#store.update('counter', (stored) => (stored ? null : { count }))
  }
}
