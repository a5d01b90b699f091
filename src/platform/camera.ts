import { shell } from './device'

interface PictureSettings {
  /** The quality of the JPEG, up to 100. */
  quality: number
  /** Rotates the picture to match how the phone was held. */
  correctOrientation: boolean
}

/** The address of the picture's file on a phone, the picture itself in a browser. */
export type Photo = string | Blob

declare global {
  interface VelmoraShell {
    /** Takes pictures in its own resolution and keeps them out of the phone's album. */
    camera?: {
      takePicture(settings: PictureSettings): Promise<string>
      /** Deletes the files of the pictures taken so far. */
      cleanUp(): Promise<void>
    }
  }
}

/** How the error of the phone's camera begins when the user has cancelled. */
const cancelled = 'Camera cancelled.'

/** Takes a picture, or lets the user choose one in a browser. Returns null if the user cancels. */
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

/** The camera's error message, which may come as an error or as plain text. */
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

/** Some browsers draw an empty picture if it has more pixels than this. */
const mostPixels = 16_000_000

/** The chosen file isn't a picture, or this browser can't read its format. */
export class UnreadablePicture extends Error {}

const toJpeg = (file: File, quality: number) => redraw(file, { type: 'image/jpeg', quality, mostPixels })

/** Redraws the picture upright, whatever rotation its file asks for. */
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
