import { shell } from './device'

interface PictureSettings {
  /** Of the JPEG, up to 100. */
  quality: number
  /** The picture is turned as the phone was held. */
  correctOrientation: boolean
}

/** On a phone the address of the picture's file, in a browser the picture itself. */
export type Photo = string | Blob

declare global {
  interface VelmoraShell {
    /** It takes a picture with its own resolution and keeps it out of the phone's album. */
    camera?: {
      takePicture(settings: PictureSettings): Promise<string>
      /** Removes the files of the pictures taken so far. */
      cleanUp(): Promise<void>
    }
  }
}

/** So the phone's camera begins its error when the user has left it. */
const cancelled = 'Camera cancelled.'

/** Takes one picture, or in a browser lets the user choose one; null when they don't. */
export async function takePicture(settings: PictureSettings): Promise<Photo | null> {
  const camera = shell()?.camera
  if (!camera) {
    const file = await chooseFile()
    return file && toJpeg(file, settings.quality)
  }
  try {
    return await camera.takePicture(settings)
  } catch (error) {
    if (messageOf(error).startsWith(cancelled)) return null
    throw error
  }
}

/** What the camera says of its failure: an error, or just its text. */
export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error ?? ''))

export const removePictureFiles = async () => shell()?.camera?.cleanUp()

function chooseFile() {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: 'image/*', hidden: true })
  // Some browsers forget an input that isn't on the page while their camera is open.
  document.body.append(input)
  return new Promise<File | null>((resolve) => {
    input.addEventListener('change', () => resolve(input.files?.[0] ?? null))
    input.addEventListener('cancel', () => resolve(null))
    input.click()
  }).finally(() => input.remove())
}

/** More pixels than this some browsers draw as an empty picture. */
const mostPixels = 16_000_000

/** The chosen file is no picture, or of a kind that this browser doesn't know. */
export class UnreadablePicture extends Error {}

const toJpeg = (file: File, quality: number) => redraw(file, { type: 'image/jpeg', quality, mostPixels })

/** The picture drawn anew, upright, whatever its file says of how it is to be turned. */
export async function redraw(file: File, wanted: { type: string; quality: number; mostPixels: number }) {
  const picture = await createImageBitmap(file).catch((cause: unknown) => {
    throw new UnreadablePicture(file.type, { cause })
  })
  const scale = Math.min(1, Math.sqrt(wanted.mostPixels / (picture.width * picture.height)))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.floor(picture.width * scale))
  canvas.height = Math.max(1, Math.floor(picture.height * scale))
  const context = canvas.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const drawn = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, wanted.type, wanted.quality / 100),
  )
  if (!drawn) throw new UnreadablePicture('too large')
  return drawn
}
