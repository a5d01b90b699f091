import { createHash } from 'node:crypto'
import type { Upload } from './multipart'
import { countPixels } from './pictureSize'
import { Refusal } from './refusal'
import type { Store } from './store'

export interface Picture {
  type: string
  bytes: Buffer
}

/** The mark of each picture format, and its place in the file. */
const marks: [type: string, mark: string, place: number][] = [
  ['image/png', '\x89PNG', 0],
  ['image/jpeg', '\xff\xd8\xff', 0],
  ['image/gif', 'GIF8', 0],
  ['image/webp', 'WEBP', 8],
  ['image/heic', 'ftyphei', 4],
  ['image/heic', 'ftypmif1', 4],
  ['image/bmp', 'BM', 0],
]

/** The real media type of a picture, from its first bytes; null if browsers can't show it. */
export function pictureType(bytes: Uint8Array) {
  const start = Buffer.from(bytes.subarray(0, 16)).toString('latin1')
  return marks.find(([, mark, place]) => start.startsWith(mark, place))?.[0] ?? null
}

/** A browser needs 4 bytes per pixel for each picture that it shows. Cameras with "50 megapixels" make up to 50.4 million. */
const mostPixels = 50_500_000

/** The bytes of an uploaded picture; refuses one that pages can't show. */
export function readPicture(upload: Upload | undefined) {
  const file = upload?.file
  if (!file?.bytes.length) throw new Refusal(400, 3007, 'The picture is missing')
  const type = pictureType(file.bytes)
  if (!type) throw new Refusal(400, 3006, { params: { mimeType: file.type } })
  if (countPixels(type, file.bytes) > mostPixels) throw new Refusal(400, 3010, 'More than 50 megapixels')
  return file.bytes
}

/**
 * Pictures of people and services, found by whom or what they show, and photos of visits ("images"), found by their
 * own ids.
 */
export class Pictures {
  readonly #store: Store

  constructor(store: Store) {
    this.#store = store
    store.run(
      'create table if not exists pictures (id integer primary key autoincrement, kind text, owner integer, digest text unique, bytes blob)',
    )
    store.run('create unique index if not exists pictures_owner on pictures (kind, owner)')
  }

  /** Stores a photo and returns its id; the same bytes get the same id again. */
  store(kind: string, bytes: Buffer) {
    const digest = createHash('sha256').update(kind).update(bytes).digest('hex')
    const [known] = this.#store.all('select id from pictures where digest = ?', [digest])
    if (known) return Number(known.id)
    return Number(
      this.#store.run('insert into pictures (kind, digest, bytes) values (?, ?, ?)', [kind, digest, bytes])
        .lastInsertRowid,
    )
  }

  /** Finds only pictures of that kind: a user who may see one kind may not see them all. */
  read(kind: string, id: number): Picture | undefined {
    return this.#first('id = ? and kind = ?', [id, kind])
  }

  setOf(kind: 'client' | 'user' | 'service', owner: number, bytes: Buffer) {
    this.#store.run('delete from pictures where kind = ? and owner = ?', [kind, owner])
    this.#store.run('insert into pictures (kind, owner, bytes) values (?, ?, ?)', [kind, owner, bytes])
  }

  of(kind: 'client' | 'user' | 'service', owner: number): Picture | undefined {
    return this.#first('kind = ? and owner = ?', [kind, owner])
  }

  #first(condition: string, values: (number | string)[]): Picture | undefined {
    const [row] = this.#store.all(`select bytes from pictures where ${condition}`, values)
    if (!row) return undefined
    const bytes = Buffer.from(row.bytes as Uint8Array)
    return { type: pictureType(bytes) ?? 'application/octet-stream', bytes }
  }
}
