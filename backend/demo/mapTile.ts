import { houseAt, towns } from './towns'

interface Place {
  latitude: number
  longitude: number
}

const size = 256
const lastHouse = 70

/** The position of a place on the world map, in pixels at a zoom level. 0/0 is the north-west corner. */
function pixelOf({ latitude, longitude }: Place, zoom: number) {
  const world = size * 2 ** zoom
  const north = Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI
  return { x: ((longitude + 180) / 360) * world, y: ((1 - north) / 2) * world }
}

/** One tile of the map of the demo organisations' invented towns: their streets, and roads across them. */
export function drawMapTile(zoom: number, column: number, row: number) {
  const place = (at: Place) => {
    const { x, y } = pixelOf(at, zoom)
    return { x: Math.round(x - column * size), y: Math.round(y - row * size) }
  }
  const line = (from: Place, to: Place) => {
    const [start, end] = [place(from), place(to)]
    return `M${start.x} ${start.y}L${end.x} ${end.y}`
  }
  const width = Math.max(1, 2 ** (zoom - 13) * 3)
  const parts = Object.values(towns).flatMap(({ streets }) => {
    const ends = (values: number[]) => [Math.min(...values), Math.max(...values)] as const
    const [west, east] = ends(streets.map(({ longitude }) => longitude))
    const [south, north] = ends(streets.map(({ latitude }) => latitude))
    const roads = [0, 0.3, 0.6, 1].map((part) => {
      const latitude = south + part * (north - south)
      return line({ latitude, longitude: west }, { latitude, longitude: east })
    })
    const lines = streets.map((street) => line(street, houseAt(street, lastHouse)))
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
