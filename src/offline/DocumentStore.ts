import { startTimer, stopTimer } from '../common/clock'
import { trackPouchError } from '../common/errorReports'
import { forgetDeletedDocuments, openDatabase, type Database } from '../platform/documentDatabase'

export const VL_Offline_Cache_DB_Name = 'Velmora'
export const VL_SaveQueue_DB_Name = 'Velmora_SaveQueue'

/** The store's own fields in a document. */
export interface Document {
  _id: string
  _rev?: string
}

interface StoreFailure extends Error {
  status?: number
}

const status = (error: unknown) => (error as StoreFailure).status
const isMissing = (error: unknown) => status(error) === 404
export const isConflict = (error: unknown) => status(error) === 409

const content = (document: object) => JSON.stringify({ ...document, _rev: undefined })

/** A store that takes longer than this won't answer any more. */
const longestAnswer = 10_000
/** A store that has failed to answer twice isn't called for this long, so that nobody waits for it again and again. */
const restOfSilent = 25_000

/**
 * A local database. After hours in the background, some web views fail every call or never answer, and a full disk closes the
 * database, in both cases until it is reopened. A failed call is therefore tried once more on a reopened database.
 */
export class DocumentStore {
  #database: Database

  constructor(
    readonly name: string,
    readonly revisions: number,
  ) {
    this.#database = openDatabase(name, revisions)
  }

  /** Fails with status 404 if the document doesn't exist. */
  get<T extends object>(id: string): Promise<T & Required<Document>> {
    return this.#try((database) => database.get<T>(id))
  }

  /** The document, or undefined if it doesn't exist. */
  async find<T extends object>(id: string) {
    try {
      return await this.get<T>(id)
    } catch (error) {
      if (isMissing(error)) return undefined
      throw error
    }
  }

  /** Fails with status 409 if `_rev` isn't the current revision. */
  async put({ _id, _rev, ...values }: Document & Record<string, unknown>): Promise<void> {
    // The database refuses a document with other names that begin with "_", which an organisation's back end may send.
    const accepted = Object.entries(values).filter(([name]) => !name.startsWith('_'))
    const document = { ...Object.fromEntries(accepted), _id, _rev }
    let isRepeated = false
    await this.#try(async (database) => {
      try {
        await database.put(document)
      } catch (error) {
        // The first try may have stored it before it failed.
        const stored = isRepeated && isConflict(error) ? await database.get(document._id) : null
        if (!stored || content(stored) !== content(document)) throw error
      } finally {
        isRepeated = true
      }
    })
  }

  /** Rewrites a document based on its current state. If `change` returns null, the document stays as it is. */
  async update<T extends object>(
    _id: string,
    change: (stored: (T & Required<Document>) | undefined) => object | null,
  ): Promise<void> {
    for (;;) {
      const stored = await this.find<T>(_id)
      const values = change(stored)
      if (!values) return
      try {
        await this.put({ ...values, _id, _rev: stored?._rev })
        return
      } catch (error) {
        // Another tab has written in between.
        if (!isConflict(error)) throw error
      }
    }
  }

  /** The documents whose identifier begins with the prefix, sorted by identifier. */
  async withPrefix<T extends object>(prefix: string): Promise<(T & Required<Document>)[]> {
    const { rows } = await this.#try((database) =>
      database.allDocs<T>({ startkey: prefix, endkey: `${prefix}\uffff`, include_docs: true }),
    )
    return rows.flatMap(({ doc }) => (doc ? [doc as T & Required<Document>] : []))
  }

  async identifiers(): Promise<Required<Document>[]> {
    const { rows } = await this.#try((database) => database.allDocs())
    return rows.map(({ id, value }) => ({ _id: id, _rev: value.rev }))
  }

  /** Deletes all documents in one write. Fails if one of them could not be deleted. */
  async delete(documents: Required<Document>[]): Promise<void> {
    if (!documents.length) return
    const deleted = documents.map(({ _id, _rev }) => ({ _id, _rev, _deleted: true }))
    const results = await this.#try((database) => database.bulkDocs(deleted))
    const failure = results.find((result) => 'error' in result && !isMissing(result))
    if (failure) throw Object.assign(new Error('Document not deleted'), failure)
    // Not before there was room for a write: one that fails on a full device closes the database, and nothing can be read.
    forgetDeletedDocuments(this.name).catch((error) => trackPouchError('Deleted documents remain', error))
  }

  async #try<T>(work: (database: Database) => Promise<T>): Promise<T> {
    if (this.#isSilent) throw new SilentStore()
    const database = this.#database
    try {
      return await inTime(work(database))
    } catch (error) {
      if (isMissing(error) || isConflict(error)) throw error
      if (database === this.#database) await (this.#reopening ??= this.#reopen())
      return await inTime(work(this.#database)).catch((second) => {
        if (second instanceof SilentStore && !this.#isSilent) {
          this.#isSilent = true
          startTimer(() => (this.#isSilent = false), restOfSilent)
        }
        throw second
      })
    }
  }

  #isSilent = false
  #reopening: Promise<void> | null = null

  async #reopen() {
    await inTime(this.#database.close(), 1000).catch(() => undefined)
    this.#database = openDatabase(this.name, this.revisions)
    this.#reopening = null
  }
}

class SilentStore extends Error {
  override message = 'The document store does not answer'
}

function inTime<T>(call: Promise<T>, longest = longestAnswer): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = startTimer(() => reject(new SilentStore()), longest)
    call.then(resolve, reject).finally(() => stopTimer(timer))
  })
}
