import { createHash } from 'node:crypto'
import type { Backend, Call } from '../backend'
import type { Upload } from '../multipart'
import { readPicture } from '../pictures'
import { forbidden, unknown } from '../refusal'
import { admin, all, office, staff, type Role } from '../roles'
import { idFrom } from '../wire'
import { serviceTable } from '../catalogueTables'

const kinds = {
  clients: 'client',
  nurses: 'user',
  services: 'service',
  managers: 'user',
  admins: 'user',
  superAdmins: 'user',
  clientcoordinators: 'user',
  enquiryAdmins: 'user',
} as const
type Kind = keyof typeof kinds

/** The role that an account must have for its picture to be set through each address. */
const roles: Partial<Record<Kind, Role>> = {
  nurses: 'ROLE_CARER',
  managers: 'ROLE_MANAGER',
  admins: 'ROLE_ADMIN',
  superAdmins: 'ROLE_SUPERADMIN',
  clientcoordinators: 'ROLE_CLIENT_COORDINATOR',
  enquiryAdmins: 'ROLE_ENQUIRYADMIN',
}

/** Pictures of people and services, and photos of visits. Images on a page can only send a cookie. */
export function pictures({ route, store, pictures, clients, people, visits }: Backend) {
  const services = serviceTable(store)

  /** Whether a photo was taken on a visit to one of a contact's clients. */
  function isOfOwnClient(contactId: number, id: number) {
    const elements = services.all().flatMap(({ serviceElements = [] }) => serviceElements)
    const photographs = new Set(
      elements.filter(({ uiType }) => uiType === 'IMAGE').map((element) => element.id),
    )
    return people
      .clientsOf(contactId)
      .flatMap((client) => visits.table.where('client = ? and instr(json, ?)', client, String(id)))
      .flatMap(({ serviceValues }) => serviceValues ?? [])
      .some(
        ({ serviceElementId, value }) => photographs.has(serviceElementId) && String(value) === String(id),
      )
  }

  function find(kind: Kind | 'images', { params, person }: Call) {
    const id = idFrom(params.id) ?? 0
    if (kind === 'clients') clients.readable(person, id)
    if (kind !== 'images') return pictures.of(kinds[kind], id)
    if (!staff.includes(person.role) && !isOfOwnClient(person.id, id)) throw forbidden()
    return pictures.read('images', id)
  }

  for (const kind of [...Object.keys(kinds), 'images'] as (Kind | 'images')[]) {
    for (const file of ['image', 'image.png', 'imageThumb', 'imageThumb.png']) {
      const answer = (call: Call) => {
        const picture = find(kind, call)
        if (!picture) throw unknown(2000, 'There is no such picture')
        // Phones show service pictures all day long, even offline. A new picture of a person must show at once.
        const lasting = kind === 'services' ? 'max-age=300, stale-while-revalidate=604800' : 'no-cache'
        const mark = `"${createHash('sha1').update(picture.bytes).digest('base64url')}"`
        void call.reply.type(picture.type).header('Cache-Control', `private, ${lasting}`).header('ETag', mark)
        if (call.request.headers['if-none-match'] === mark) return call.reply.status(304).send()
        return picture.bytes
      }
      route('GET', `${kind}/:id/${file}`, all, answer, { tokenInAddress: true })
    }
  }
  /** The roles that may set a picture, besides the person shown. */
  const writers: Record<Kind, Role[]> = {
    clients: office,
    nurses: office,
    services: [...admin, 'ROLE_SYSTEM_ADMIN'],
    managers: [...admin, 'ROLE_SYSTEM_ADMIN'],
    admins: [...admin, 'ROLE_SYSTEM_ADMIN'],
    superAdmins: [...admin, 'ROLE_SYSTEM_ADMIN'],
    clientcoordinators: [...admin, 'ROLE_SYSTEM_ADMIN'],
    enquiryAdmins: [...admin, 'ROLE_SYSTEM_ADMIN'],
  }

  /** Marks the record as having a picture, and returns it. */
  function mark(kind: Kind, id: number) {
    if (kind === 'clients')
      return clients.whole(clients.table.update({ ...clients.known(id), hasImage: true }))
    if (kind === 'services') {
      const service = services.get(id)
      if (!service) throw unknown(2000, 'There is no such service')
      return services.update({ ...service, hasImage: true })
    }
    const account = people.accounts.get(id)
    if (!account?.person || account.role !== roles[kind]) throw unknown(2009, 'There is no such user')
    return people.recordOf(
      people.accounts.update({ ...account, person: { ...account.person, hasImage: true } }),
    )
  }

  for (const kind of Object.keys(kinds) as Kind[]) {
    route<Upload>('POST', `${kind}/:id/image`, all, ({ params, person, body }) => {
      const id = idFrom(params.id) ?? 0
      const isOwn = kinds[kind] === 'user' && id === person.id
      if (!isOwn && !writers[kind].includes(person.role)) throw forbidden()
      const bytes = readPicture(body)
      const record = mark(kind, id)
      pictures.setOf(kinds[kind], id, bytes)
      return record
    })
  }
}
