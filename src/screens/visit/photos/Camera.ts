import { backendRoot } from '../../../common/backendRoot'
import { delay } from '../../../common/clock'
import { TIME_SECOND } from '../../../common/constants'
import { request } from '../../../common/http'
import { isIOS } from '../../../common/isMobile'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyDisableCameraCorrectOrientation } from '../../../common/propertyNames'
import { getJwtToken } from '../../../common/tokens'
import type { UploadProgress } from '../../../common/upload'
import { withoutLock } from '../../../common/withoutLock'
import { takePicture, type Photo } from '../../../platform/camera'
import { sendFile } from '../../../platform/fileTransfer'

type OnProgress = (progress: UploadProgress) => void

const quality = 40
const retryDelay = TIME_SECOND
const mostRetries = 5
const field = 'file-data'

/** Takes one photo; null when the user leaves the camera without one. */
export function capturePhoto() {
  const correctOrientation = !isPropertyEnabled(EPropertyDisableCameraCorrectOrientation)
  return withoutLock(() => takePicture({ quality, correctOrientation }))
}

/** Sends a photo to the back end, and tries up to six times. Returns the text of the answer. */
export async function uploadPhoto(photo: Photo, path: string, onProgress: OnProgress): Promise<string> {
  for (let retries = 0; ; retries++) {
    try {
      return await send(photo, path, onProgress)
    } catch (error) {
      if (retries === mostRetries) throw error
      await delay(retryDelay)
    }
  }
}

async function send(photo: Photo, path: string, onProgress: OnProgress) {
  if (typeof photo === 'string') {
    const fileName = photo.slice(photo.lastIndexOf('/') + 1)
    const transfer = { field, fileName, type: 'image/jpeg', headers: credentials() }
    return sendFile(photo, encodeURI(`${backendRoot()}/${path}`), transfer, onProgress)
  }
  const body = new FormData()
  body.append(field, photo, 'photo.jpg')
  return (await request<string>(path, { method: 'POST', body, expect: 'text', onProgress })).data
}

/** The phone's file transfer sends no cookies. */
const credentials = (): Record<string, string> =>
  isIOS()
    ? { Authorization: `Bearer ${getJwtToken()}` }
    : {
        headertoken: localStorage.getItem('token') ?? '',
        logintoken: localStorage.getItem('logintoken') ?? '',
      }
