import { expect, test } from 'vitest'
import { pictureType } from './pictures'
import { countPixels } from './pictureSize'

const gif = (whole: string, frame: string) =>
  `474946383961${whole}800000000000ffffff21f90400000000002c00000000${frame}00`

// The beginnings of pictures of 31 × 17 pixels, as browsers and cameras write them.
test.each([
  ['PNG', '89504e470d0a1a0a0000000d494844520000001f00000011'],
  ['JPEG, after its tables and a stray byte', 'ffd8ffe000044a4600ffdb0004c0c0ffffc20011080011001f03'],
  ['GIF', gif('1f001100', '01000100')],
  ['GIF whose first frame is larger', gif('01000100', '1f001100')],
  ['WebP', '52494646260200005745425056503820000000000000009d012a1f001100'],
  ['lossless WebP', '5249464626020000574542505650384c000000002f1e000400'],
  ['WebP with a colour profile', '524946462602000057454250565038580a000000200000001e0000100000'],
  ['BMP', `424d${'00'.repeat(16)}1f000000efffffff`],
  [
    'HEIC made of tiles',
    '00000018667479706865696300000000' +
      '697370650000000000000010000000106973706500000000' +
      '0000001f000000116d6461746973706500000000ffffffffffffffff',
  ],
])('the size of a picture: %s', (_, start) => {
  const bytes = Buffer.from(start, 'hex')
  expect(countPixels(pictureType(bytes)!, bytes)).toBe(31 * 17)
})

test('a truncated picture has no size', () => {
  const bytes = Buffer.from('ffd8ffe000', 'hex')
  expect(countPixels('image/jpeg', bytes)).toBe(0)
})
