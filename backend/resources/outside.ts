import type { GeocoderAnswer } from '../../src/platform/geocoder'
import type { Backend } from '../backend'
import { drawMapTile } from '../demo/mapTile'
import { houseAt, towns } from '../demo/towns'
import { illegal } from '../refusal'
import { anybody } from '../roles'

const streets = Object.values(towns).flatMap((town) => town.streets)

/** Two numbers from 0 to 1 that are always the same for a text. */
function scatter(text: string) {
  let [one, other] = [17, 5]
  for (const letter of text) {
    const code = letter.codePointAt(0)!
    one = (one * 31 + code) % 1009
    other = (other * 37 + code) % 997
  }
  return [one / 1009, other / 997] as const
}

/** Stands in for external services: finds addresses on the map, and draws the map. */
export function outside({ route, organisation }: Backend) {
  route('GET', 'outside/geocode', anybody, ({ query }): GeocoderAnswer => {
    const address = (query.address ?? '').trim().toLowerCase()
    const { latitude, longitude } = organisation.record.companyAddress
    if (!/\p{L}/u.test(address)) return { status: 'ZERO_RESULTS', results: [] }
    const street = streets.find(({ name }) => address.includes(name.toLowerCase()))
    const [north, east] = scatter(address)
    const place = street
      ? houseAt(street, Number(/\d{1,3}/.exec(address)?.[0] ?? 0))
      : { latitude: latitude + (north - 0.5) * 0.02, longitude: longitude + (east - 0.5) * 0.04 }
    return { status: 'OK', results: [{ ...place, types: ['street_address'] }] }
  })

  route('GET', 'outside/tiles/:zoom/:column/:row', anybody, ({ params, reply }) => {
    const [zoom, column, row] = [params.zoom, params.column, params.row].map((text) =>
      Number.parseInt(text!, 10),
    )
    if (!(zoom! >= 0 && zoom! <= 22 && column! >= 0 && row! >= 0)) throw illegal('There is no such tile')
    void reply.type('image/svg+xml').header('Cache-Control', 'public, max-age=86400')
    return drawMapTile(zoom!, column!, row!)
  })
}
