import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { TIME_MINUTE } from '../../src/common/constants'
import type { FileRecord, FileView } from '../../src/model/file/FileRecord'
import type { Backend, Person } from '../backend'
import { asFlag, asId, asOneOf, asOptional, asText, kept, readFields } from '../fields'
import type { Upload } from '../multipart'
import { pictureType } from '../pictures'
import { forbidden, illegal, Refusal, unknown } from '../refusal'
import { all, anybody, office, staff } from '../roles'
import type { Store } from '../store'
import { idFrom } from '../wire'

export type StoredFile = Omit<FileRecord, 'id'> & {
  id: number
  clientId: number | null
  nurseId: number | null
  /** The certification that this file proves, if any. */
  certificationId?: number | null
}

const accepted =
  /^(image\/(png|jpeg|gif|webp|heic)|text\/(plain|csv)|application\/(pdf|rtf|msword|vnd\.(ms-excel|ms-powerpoint|openxmlformats-officedocument\.[\w.]+|oasis\.opendocument\.\w+)))$/

export class Files {
  readonly table
  readonly #store: Store

  constructor(store: Store) {
    this.#store = store
    this.table = store.table<StoredFile>('files', {
      clientId: (file) => file.clientId,
      nurseId: (file) => file.nurseId,
    })
    store.run('create table if not exists file_contents (id integer primary key, type text, bytes blob)')
  }

  add(file: Omit<StoredFile, 'id'>, type: string, bytes: Uint8Array) {
    const stored = this.table.insert(file)
    this.#store.run('insert into file_contents (id, type, bytes) values (?, ?, ?)', [stored.id, type, bytes])
    return stored
  }

  content(id: number) {
    const found = this.#store.all('select type, bytes from file_contents where id = ?', [id])[0]
    return found as { type: string; bytes: Uint8Array } | undefined
  }

  delete(id: number) {
    this.table.delete(id)
    this.#store.run('delete from file_contents where id = ?', [id])
  }
}

const asView = asOptional(
  asOneOf<FileView>('ClientViewService', 'ClientViewHealth', 'ClientMedicines', 'MedicineEditView'),
  null,
)

/** Only files that a browser shows without running anything may open in a window. */
function shownAs(bytes: Uint8Array) {
  if (Buffer.from(bytes.subarray(0, 5)).toString('latin1') === '%PDF-') return 'application/pdf'
  const picture = pictureType(bytes)
  return picture === 'image/png' || picture === 'image/jpeg' ? picture : null
}

export function files(backend: Backend) {
  const { route, store, clients, people, settings, now } = backend
  const stored = new Files(store)
  const { table } = stored
  const key = randomBytes(32)
  const signature = (id: number, ends: number) => createHmac('sha256', key).update(`${id}/${ends}`).digest()

  /** Carers and contacts see only files that are visible for carers: those of clients they may read about, and their own. */
  const maySee = (person: Person, { clientId, nurseId, visibleForCarer }: StoredFile) =>
    office.includes(person.role) ||
    (!!visibleForCarer && (clientId === null ? nurseId === person.id : clients.isReadable(person, clientId)))

  function known(id: unknown, person?: Person) {
    const file = table.get(idFrom(id))
    if (!file) throw unknown(2000, 'There is no such file')
    if (person && !maySee(person, file)) throw forbidden()
    return file
  }

  const list = (
    path: string,
    column: 'clientId' | 'nurseId',
    belongs: (file: StoredFile, view?: string) => boolean,
  ) =>
    route('GET', path, all, ({ params, person }) => {
      const id = idFrom(params.id)
      if (column === 'clientId') clients.readable(person, id)
      return table
        .where(`${column} = ?`, id)
        .filter((file) => belongs(file, params.view) && maySee(person, file))
    })
  const isOfMedicine = (file: StoredFile) =>
    file.medicineId !== null || file.viewId === 'MedicineEditView' || file.viewId === 'ClientMedicines'

  list('files/forClient/:id', 'clientId', () => true)
  list('files/forClient/:id/:view', 'clientId', (file, view) => file.viewId === view)
  list('files/forClientMedicines/:id', 'clientId', isOfMedicine)
  list('files/forUser/:id', 'nurseId', () => true)
  list('files/forCarerCertifications/:id', 'nurseId', (file) => !!file.certificationId)

  route('GET', 'files/:id', all, ({ params, person }) => known(params.id, person))

  /** Accepts credentials or a signed address: a system browser that opens a link has no credentials. */
  route('GET', 'files/:id/:name', anybody, ({ params, query, request, reply }) => {
    const id = idFrom(params.id)!
    const shown = Buffer.from(query.signature ?? '', 'base64url')
    const right = signature(id, Number(query.ends))
    const signed =
      shown.length === right.length && timingSafeEqual(shown, right) && Number(query.ends) > now()
    const file = known(id, signed ? undefined : backend.admit(request, reply, all, { tokenInAddress: true })!)
    const content = stored.content(file.id)!
    const inWindow = shownAs(content.bytes)
    void reply
      .type(inWindow ?? 'application/octet-stream')
      .header('X-Content-Type-Options', 'nosniff')
      .header(
        'Content-Disposition',
        `${inWindow ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.name ?? '')}`,
      )
    return Buffer.from(content.bytes)
  })

  route('GET', 'mobile-api/clients/:clientId/files/:id', staff, ({ params, person, request }) => {
    const file = known(params.id, person)
    if (file.clientId !== idFrom(params.clientId)) throw unknown(2000, 'The client has no such file')
    const ends = now() + 5 * TIME_MINUTE
    const query = `ends=${ends}&signature=${signature(file.id, ends).toString('base64url')}`
    const root = settings.publicAddress ?? `${request.protocol}://${request.headers.host}`
    return { signedUrl: `${root}/files/${file.id}/${encodeURIComponent(file.name ?? '')}?${query}` }
  })

  for (const path of ['files', 'files/*']) {
    route<Upload>('POST', path, office, ({ body, person }) => {
      if (!body?.file?.bytes.length) throw new Refusal(400, 3007, 'The file is missing')
      const { name, type, bytes } = body.file
      if (!accepted.test(type)) throw new Refusal(400, 3006, { params: { mimeType: type } })
      const file = readFields<StoredFile>(readRecord(body.fields['meta-data']), emptyFile, {
        // Half a character, as of an emoji cut in two, can't be part of an address.
        name: (value) => Buffer.from(asText(value)).toString(),
        viewId: asView,
        medicineId: asId,
        visibleForCarer: asFlag,
        clientId: asId,
        nurseId: asId,
        certificationId: asId,
        id: kept,
        creatorId: kept,
        timestamp: kept,
      })
      if (file.clientId !== null) clients.known(file.clientId)
      else if (!people.isCarer(file.nurseId)) throw illegal('A file belongs to a client or a carer')
      const { id, ...record } = { ...file, name: file.name || name, creatorId: person.id, timestamp: now() }
      return stored.add(record, type, bytes)
    })
  }

  route('DELETE', 'files/:id', office, ({ params }) => stored.delete(known(params.id).id))
}

const emptyFile: StoredFile = {
  id: 0,
  name: '',
  creatorId: null,
  timestamp: 0,
  viewId: null,
  medicineId: null,
  visibleForCarer: false,
  clientId: null,
  nurseId: null,
  certificationId: null,
}

function readRecord(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    throw illegal('The record of the file cannot be read')
  }
}
