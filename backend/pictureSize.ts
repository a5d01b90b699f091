/** The number of pixels that a picture says it has, without decoding it; 0 if it doesn't say. */
export function countPixels(type: string, bytes: Buffer) {
  try {
    const [width, height] = sizes[type]?.(bytes) ?? [0, 0]
    return Math.abs(width * height)
  } catch {
    // The file ends before the size: no browser shows it.
    return 0
  }
}

type Size = [width: number, height: number]

const sizes: Record<string, ((bytes: Buffer) => Size) | undefined> = {
  'image/png': (bytes) => [bytes.readUInt32BE(16), bytes.readUInt32BE(20)],
  'image/gif': sizeOfGif,
  'image/bmp': (bytes) => [bytes.readInt32LE(18), bytes.readInt32LE(22)],
  'image/jpeg': sizeOfJpeg,
  'image/webp': sizeOfWebp,
  'image/heic': sizeOfHeic,
}

/** JPEG markers that begin a frame, which holds the size; the three left out don't. */
const isFrame = (mark: number) => mark >= 0xc0 && mark <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(mark)
/** JPEG markers without content: fill bytes, restarts, the start. */
const isBare = (mark: number) => mark <= 0x01 || (mark >= 0xd0 && mark <= 0xd8) || mark === 0xff

function sizeOfJpeg(bytes: Buffer): Size {
  let place = 2
  for (;;) {
    // Like browsers, skip stray bytes between two parts.
    if (bytes.readUInt8(place) !== 0xff || isBare(bytes.readUInt8(place + 1))) place++
    else if (isFrame(bytes.readUInt8(place + 1)))
      return [bytes.readUInt16BE(place + 7), bytes.readUInt16BE(place + 5)]
    else place += 2 + bytes.readUInt16BE(place + 2)
  }
}

/** Browsers make room for the first frame, even if it is larger than the whole picture. */
function sizeOfGif(bytes: Buffer): Size {
  const palette = bytes.readUInt8(10)
  let place = 13 + (palette & 0x80 ? 3 * 2 ** ((palette & 7) + 1) : 0)
  while (bytes.readUInt8(place) === 0x21) {
    place += 2
    while (bytes.readUInt8(place) > 0) place += 1 + bytes.readUInt8(place)
    place++
  }
  const at = (offset: number) => bytes.readUInt16LE(place + offset)
  return [Math.max(bytes.readUInt16LE(6), at(1) + at(5)), Math.max(bytes.readUInt16LE(8), at(3) + at(7))]
}

function sizeOfWebp(bytes: Buffer): Size {
  switch (bytes.toString('latin1', 12, 16)) {
    case 'VP8X':
      return [bytes.readUIntLE(24, 3) + 1, bytes.readUIntLE(27, 3) + 1]
    case 'VP8L': {
      const both = bytes.readUInt32LE(21)
      return [(both & 0x3fff) + 1, ((both >>> 14) & 0x3fff) + 1]
    }
    default:
      return [bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff]
  }
}

/** The whole picture and each of its tiles have a size: the largest one is the picture's. */
function sizeOfHeic(bytes: Buffer): Size {
  let largest: Size = [0, 0]
  const head = bytes.subarray(0, bytes.indexOf('mdat'))
  for (let place = head.indexOf('ispe'); place >= 0; place = head.indexOf('ispe', place + 4)) {
    const size: Size = [head.readUInt32BE(place + 8), head.readUInt32BE(place + 12)]
    if (size[0] * size[1] > largest[0] * largest[1]) largest = size
  }
  return largest
}
