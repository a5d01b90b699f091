import { observable } from 'mobx'
import { CHANGES, SAVED_AS, thisPage, UNREAD, UNSAVED, type Marks } from './cachedDocument'
import { numberOf } from './PouchSaveManager'

interface Known {
  /** The number of the last change, and of the last one that a queued save holds. */
  last: number
  queued: number
  savedAs?: number
}

/** What the carer has changed since this page began, by record, and how much of it is in the save queue. */
export class CarerChanges {
  #count = 0
  readonly #records = new Map<string, Known>()
  /** Records that were opened without their copy on this device. */
  readonly unread = observable.set<string>()
  readonly #saving = new Map<string, Promise<string>>()
  /** How many saves have begun. */
  saves = 0

  add(hash: string) {
    this.#of(hash).last = ++this.#count
  }

  /** Runs a save, which counts as a change. It covers all until now, once the queue has it. */
  async save(hash: string, store: () => Promise<string>): Promise<string> {
    this.add(hash)
    const record = this.#of(hash)
    const covered = record.last
    this.saves++
    const save = store()
    this.#saving.set(hash, save)
    try {
      const id = await save
      record.queued = covered
      record.savedAs = numberOf({ _id: id })
      return id
    } finally {
      if (this.#saving.get(hash) === save) this.#saving.delete(hash)
    }
  }

  /** The number of the record's last change. */
  lastOf(hash: string) {
    return this.#records.get(hash)?.last
  }

  isSaving(hash: string) {
    return this.#saving.has(hash)
  }

  /** Resolves when the saves that have begun are in the queue, or could not be stored. */
  async saved() {
    await Promise.allSettled(this.#saving.values())
  }

  /** How the record's document is to be marked. */
  marks(hash: string): Marks {
    const record = this.#records.get(hash)
    return {
      ...(record && {
        [UNSAVED]: record.last > record.queued,
        [CHANGES]: { [thisPage]: record.last },
      }),
      ...(record?.savedAs && { [SAVED_AS]: record.savedAs }),
      ...(this.unread.has(hash) && { [UNREAD]: true }),
    }
  }

  clear() {
    this.#records.clear()
    this.unread.clear()
  }

  #of(hash: string) {
    const known = this.#records.get(hash) ?? { last: 0, queued: 0 }
    this.#records.set(hash, known)
    return known
  }
}
