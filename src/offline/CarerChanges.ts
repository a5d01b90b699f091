import { observable } from 'mobx'
import { CHANGES, SAVED_AS, thisPage, UNREAD, UNSAVED, type Marks } from './cachedDocument'
import { numberOf } from './QueueStore'

interface Known {
  /** The number of the last change, and of the last one that is included in a queued save. */
  last: number
  queued: number
  savedAs?: number
}

/** What the carer has changed in each record since this page was opened, and how much of it is in the save queue. */
export class CarerChanges {
  #count = 0
  readonly #records = new Map<string, Known>()
  /** Records that were opened although their copy on this device couldn't be read. */
  readonly unread = observable.set<string>()
  readonly #saving = new Map<string, Promise<string>>()
  /** How many saves have begun. */
  saves = 0

  add(hash: string) {
    this.#of(hash).last = ++this.#count
  }

  /** Call this when a save begins. It counts as a change, and once it is in the queue, it covers all changes before it. */
  async save(hash: string, save: Promise<string>): Promise<string> {
    this.add(hash)
    const record = this.#of(hash)
    const covered = record.last
    this.saves++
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

  /** Resolves when all saves in progress are in the queue or have failed. */
  async saved() {
    await Promise.allSettled(this.#saving.values())
  }

  /** The marks for the record's document. */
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
