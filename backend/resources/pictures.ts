import type { Backend, Call } from '../backend'
import { unknown } from '../refusal'
import { all } from '../roles'
import { idFrom } from '../wire'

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
export function pictures({ route, pictures, clients }: Backend) {
  const answer = (kind: string) => (call: Call) => {
    const id = idFrom(call.params.id)
    if (id !== null && kind === 'clients') clients.readable(call.person, id)
    const picture =
      id === null
        ? undefined
        : kind === 'images'
          ? pictures.read('images', id)
          : pictures.of(kinds[kind as keyof typeof kinds], id)
    if (!picture) throw unknown(2000, 'There is no such picture')
    void call.reply.type(picture.type).header('Cache-Control', 'private, max-age=300')
    return picture.bytes
  }

  for (const kind of [...Object.keys(kinds), 'images']) {
    for (const file of ['image', 'image.png', 'imageThumb', 'imageThumb.png'])
      route('GET', `${kind}/:id/${file}`, all, answer(kind), { tokenInAddress: true })
  }
}
