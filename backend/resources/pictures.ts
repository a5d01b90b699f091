import type { Backend, Call } from '../backend'
import { forbidden, unknown } from '../refusal'
import { all, staff } from '../roles'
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

/** Pictures of people and services, and the photographs of visits. Page images ask for them: a cookie must do. */
export function pictures({ route, store, pictures, clients, people, visits }: Backend) {
  const services = serviceTable(store)

  /** Whether a photograph was taken on a visit to one of a contact's clients. */
  function isOfOwnClient(contactId: number, id: number) {
    const elements = services.all().flatMap(({ serviceElements = [] }) => serviceElements)
    const photographs = new Set(
      elements.filter(({ uiType }) => uiType === 'IMAGE').map((element) => element.id),
    )
    return people
      .clientsOf(contactId)
      .flatMap((client) => visits.table.where('client = ?', client))
      .flatMap(({ serviceValues }) => serviceValues ?? [])
      .some(
        ({ serviceElementId, value }) => photographs.has(serviceElementId) && String(value) === String(id),
      )
  }

  function find(kind: keyof typeof kinds | 'images', { params, person }: Call) {
    const id = idFrom(params.id) ?? 0
    if (kind === 'clients') clients.readable(person, id)
    if (kind !== 'images') return pictures.of(kinds[kind], id)
    if (!staff.includes(person.role) && !isOfOwnClient(person.id, id)) throw forbidden()
    return pictures.read('images', id)
  }

  for (const kind of [...Object.keys(kinds), 'images'] as (keyof typeof kinds | 'images')[]) {
    for (const file of ['image', 'image.png', 'imageThumb', 'imageThumb.png']) {
      const answer = (call: Call) => {
        const picture = find(kind, call)
        if (!picture) throw unknown(2000, 'There is no such picture')
        // Phones show the services all day long, also where there is no network.
        const lasting = kind === 'services' ? ', stale-while-revalidate=604800' : ''
        void call.reply.type(picture.type).header('Cache-Control', `private, max-age=300${lasting}`)
        return picture.bytes
      }
      route('GET', `${kind}/:id/${file}`, all, answer, { tokenInAddress: true })
    }
  }
}
