import { houseAt, towns } from './towns'

const size = 256
const lastHouse = 70

/** Where a place lies on the map of the world, in pixels of a zoom level; 0/0 is its north-west corner. */
function pixelOf({ latitude, longitude }: { latitude: number; longitude: number }, zoom: number) {
  const world = size * 2 ** zoom
  const north = Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI
  return { x: ((longitude + 180) / 360) * world, y: ((1 - north) / 2) * world }
}

/** One picture of the demo organisations' invented towns: their streets, and roads across them. */
export function drawMapTile(zoom: number, column: number, row: number) {
  const place = (at: { latitude: number; longitude: number }) => {
    const { x, y } = pixelOf(at, zoom)
    return { x: Math.round(x - column * size), y: Math.round(y - row * size) }
  }
  const width = Math.max(1, 2 ** (zoom - 13) * 3)
  const parts = Object.values(towns).flatMap(({ streets }) => {
    const ends = (values: number[]) => [Math.min(...values), Math.max(...values)] as const
    const [west, east] = ends(streets.map(({ longitude }) => longitude))
    const [south, north] = ends(streets.map(({ latitude }) => latitude))
    const roads = [0, 0.3, 0.6, 1].map((part) => {
      const latitude = south + part * (north - south)
      const [from, to] = [place({ latitude, longitude: west }), place({ latitude, longitude: east })]
      return `M${from.x} ${from.y}L${to.x} ${to.y}`
    })
    const lines = streets.map((street) => {
      const [from, to] = [place(street), place(houseAt(street, lastHouse))]
      return `M${from.x} ${from.y}L${to.x} ${to.y}`
    })
    const names =
      zoom < 14 ? [] : streets.map((street) => ({ ...place(houseAt(street, 35)), name: street.name }))
    return [
      `<path d="${[...roads, ...lines].join('')}"/>`,
      ...names.map(({ x, y, name }) => `<text x="${x + width}" y="${y}">${name}</text>`),
    ]
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" width="${size}" height="${size}">
<style>path{fill:none;stroke:#fff;stroke-width:${width};stroke-linejoin:round;stroke-linecap:round}text{font:12px sans-serif;fill:#605f5a}</style>
<rect width="${size}" height="${size}" fill="#e9e6df"/>${parts.join('')}</svg>`
}
