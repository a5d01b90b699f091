import { crc32, deflateSync } from 'node:zlib'

type Colour = [red: number, green: number, blue: number]

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data])
  const length = Buffer.alloc(4)
  length.writeUInt32BE(data.length)
  const check = Buffer.alloc(4)
  check.writeUInt32BE(crc32(body))
  return Buffer.concat([length, body, check])
}

/** A picture, square if no height is given. Its colours are worked out at nine points of each pixel, so that edges are smooth. */
function png(width: number, colourAt: (x: number, y: number) => Colour, height = width) {
  const rows = Buffer.alloc(height * (1 + width * 3))
  for (let row = 0, place = 0; row < height; row++) {
    place++
    for (let column = 0; column < width; column++) {
      const sum = [0, 0, 0]
      for (let point = 0; point < 9; point++) {
        const x = (column + (point % 3) / 3) / width
        const y = (row + Math.floor(point / 3) / 3) / height
        colourAt(x, y).forEach((part, index) => (sum[index]! += part))
      }
      for (const part of sum) rows[place++] = Math.round(part / 9)
    }
  }
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 2, 0, 0, 0])
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

const grounds: Colour[] = [
  [210, 231, 235],
  [220, 242, 197],
  [255, 230, 199],
  [219, 232, 246],
  [233, 230, 223],
]
const clothes: Colour[] = [
  [28, 127, 148],
  [90, 140, 60],
  [166, 94, 40],
  [61, 110, 165],
  [143, 90, 110],
]
const skins: Colour[] = [
  [240, 205, 180],
  [226, 180, 150],
  [188, 136, 104],
]
const hairs: Colour[] = [
  [225, 224, 220],
  [120, 84, 58],
  [70, 60, 55],
  [200, 150, 90],
  [176, 176, 174],
]

const pick = (colours: Colour[], number: number) => colours[number % colours.length]!
const within = (x: number, y: number, middleX: number, middleY: number, radiusX: number, radiusY: number) =>
  ((x - middleX) / radiusX) ** 2 + ((y - middleY) / radiusY) ** 2 <= 1

/** Drawing is slow, and tests create one organisation after another. */
function drawnOnce<Key, Picture>(draw: (key: Key) => Picture) {
  const drawn = new Map<Key, Picture>()
  return (key: Key) => {
    if (!drawn.has(key)) drawn.set(key, draw(key))
    return drawn.get(key)!
  }
}

/** The head and shoulders of an invented person, a different one for each number. */
export const portrait = drawnOnce((number: number) =>
  png(128, (x, y) => {
    const longHair = number % 2 === 0
    if (within(x, y, 0.5, 0.44, 0.17, 0.21) && y > 0.3 + 0.06 * Math.sin(x * 9 + number))
      return pick(skins, number)
    if (within(x, y, 0.5, longHair ? 0.42 : 0.37, longHair ? 0.23 : 0.2, longHair ? 0.28 : 0.2)) {
      return pick(hairs, number * 3 + 1)
    }
    if (within(x, y, 0.5, 1.04, 0.37, 0.36)) return pick(clothes, number * 2)
    if (Math.abs(x - 0.5) < 0.075 && y > 0.5 && y < 0.75) return pick(skins, number)
    return pick(grounds, number)
  }),
)

/** A photo from a visit: a dressing on skin. */
export const dressing = drawnOnce((_: void) =>
  png(320, (x, y) => {
    const across = Math.abs(x - 0.5)
    const down = Math.abs(y - 0.52)
    if (across < 0.12 && down < 0.1) return [238, 226, 214]
    if (across < 0.3 && down < 0.14) return [216, 178, 148]
    const light = 1 - 0.25 * y - 0.1 * Math.sin(x * 4)
    return [236 * light, 200 * light, 176 * light]
  }),
)

/** A signature, as a phone sends it. */
export const signature = drawnOnce((_: void) => {
  const line = (x: number) => 0.5 + 0.3 * (1 - x) * Math.sin(38 * x) + 0.06 * Math.sin(90 * x)
  const picture = png(
    240,
    (x, y) => {
      const slope = (line(x + 0.002) - line(x - 0.002)) / 0.004
      const isLine = x > 0.06 && x < 0.94 && Math.abs(y - line(x)) < 0.016 * Math.hypot(1, slope / 2)
      return isLine ? [32, 41, 44] : [255, 255, 255]
    },
    100,
  )
  return `data:image/png;base64,${picture.toString('base64')}`
})
