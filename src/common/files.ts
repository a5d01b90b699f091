import { observable, runInAction } from 'mobx'
import { shell } from '../platform/device'
import { openOutside, openOutsideLater } from '../platform/links'
import { ApiUrls } from './ApiUrls'
import { backendRoot, isOwnOrigin } from './backendRoot'
import { now } from './clock'
import { request, RequestError, type RequestOptions } from './http'
import { isIOS } from './isMobile'
import { makeMark } from './session'
import { storage } from './storage'
import { t } from './texts'
import { getHeaderToken, tokenExpirationTimeMs } from './tokens'
import type { UploadProgress } from './upload'
import { ValidationError } from './validationTexts'
import { vl } from './vl'

/** The back end's limit, in bytes. */
const largestFile = 20_000_000

type OnProgress = (progress: UploadProgress) => void

async function send<T>(path: string, metaData: string | Blob, file: File, options: RequestOptions) {
  if (!file.size) throw new ValidationError({}, t('errors.empty file'))
  if (file.size > largestFile) throw new ValidationError({}, t('errors.3008'))
  const body = new FormData()
  body.append('meta-data', metaData)
  body.append('file-data', file)
  return (await request<T>(path, { method: 'POST', body, ...options })).data
}

const replacedPictures = 'replacedPictures'
const readReplaced = () => storage.read<Record<string, number>>(replacedPictures)?.value ?? {}
const replaced = observable.map(readReplaced())

/**
 * When this browser last replaced the picture at a path such as "clients/5/imageThumb". Browsers may keep the old one for
 * its address, even if it is requested again, so the time stays in the address after a reload too.
 */
export const replacedAt = (path: string) => replaced.get(path.slice(0, path.lastIndexOf('/'))) ?? 0

/** Uploads a picture. Returns what the back end has made of it. */
export async function uploadFile<T>(file: File, metaData: string, path: string, onProgress?: OnProgress) {
  const answer = await send<T>(`${path}/image`, metaData, file, { onProgress })
  const time = now()
  runInAction(() => replaced.set(path, time))
  // Another tab may have added to the stored times.
  const value = { ...readReplaced(), [path]: time }
  storage.write({ id: replacedPictures, value, resetOnLogout: false, resetOnUserChange: false })
  return answer
}

/** Uploads without an answer so far. If one is repeated, its mark keeps the back end from storing the file twice. */
const underWay = new WeakMap<File, { text: string; once: string }>()

/** Uploads a file together with its record. Returns the stored record. */
export async function uploadFileFile<T extends object>(
  file: File,
  record: Partial<T>,
  path = '',
  onProgress?: OnProgress,
) {
  const text = JSON.stringify(record)
  const before = underWay.get(file)
  const once = before?.text === text ? before.once : makeMark()
  underWay.set(file, { text, once })
  const metaData = new Blob([text], { type: 'application/json' })
  const stored = await send<T>(`files${path}`, metaData, file, { onProgress, once, isNew: true })
  underWay.delete(file)
  return stored
}

/** Whether the cookie is gone while the page still has its token: after closing the browser, or overnight on a phone. */
function lacksCookie() {
  const { token, cookie } = getHeaderToken()
  return token !== null && (!cookie || tokenExpirationTimeMs() <= 0)
}

/** A file's address. On the phone the browser has no cookie for the back end, so the address itself holds the token. */
export function getFileUrl(fileId: number, fileName: string) {
  const path = `files/${fileId}/${encodeURIComponent(fileName)}`
  if (!vl.phoneApp) return path
  return `${backendRoot()}/${path}?headertoken=${encodeURIComponent(localStorage.getItem('token') ?? '')}`
}

async function getPhoneAddress(clientId: number, fileId: number, fileName: string) {
  try {
    const address = `${ApiUrls.getMobileApiRoot()}/clients/${clientId}/files/${fileId}`
    return (await request<{ signedUrl: string }>(address)).data.signedUrl
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    // Without a mobile API, the organisation has only the address that holds the token.
    return error.status === 404 && localStorage.getItem('token') ? getFileUrl(fileId, fileName) : null
  }
}

/** Browsers show only PDF, PNG and JPEG: the back end sends all other files as downloads. */
const isDownload = (fileName: string) => /\.(?!(pdf|png|jpe?g)$)\w+$/i.test(fileName)

/** Opens a client's file outside the app. Returns false if it has no address. */
export async function openFileInWindow(clientId: number, fileId: number, fileName: string) {
  if (vl.phoneApp)
    return openOutsideLater(() => getPhoneAddress(clientId, fileId, fileName), isDownload(fileName))
  openOutside(getFileUrl(fileId, fileName))
  return true
}

/** Whether the browser can load a picture without our help, even from its cache. */
const loadsAlone = (address: string) =>
  new Promise<boolean>((resolve) => {
    const element = new Image()
    element.addEventListener('load', () => resolve(true))
    element.addEventListener('error', () => resolve(false))
    element.src = address
  })

/**
 * The address for an image element, from a path such as "clients/5/imageThumb". If no cookie lets the element load the
 * picture, it is fetched here: release such an address with `URL.revokeObjectURL` when the element goes.
 */
export async function loadImage(path: string) {
  const time = replacedAt(path)
  const picture = `${path}.png${time ? `?${time}` : ''}`
  const address = vl.phoneApp ? `${backendRoot()}/${picture}` : picture
  // Image elements send the cookie on an iPhone too, except in the shell.
  const isOwn = !vl.phoneApp || (isOwnOrigin(address) && !(shell() && isIOS()))
  if (isOwn && (!lacksCookie() || (await loadsAlone(address)))) return address
  const { data } = await request<Blob>(picture, { expect: 'blob', headers: { Accept: 'image/png' } })
  return URL.createObjectURL(data)
}

/** The bytes of a text whose characters are byte values. @public */
export const _byteToUint8 = (text: string) =>
  Uint8Array.from({ length: text.length }, (_, place) => text.charCodeAt(place))

/** @public */
export const createBlobUint8 = (bytes: Uint8Array<ArrayBuffer>, type: string) => new Blob([bytes], { type })
/** @public */
export const createBlobArrayBuffer = (buffer: ArrayBuffer, type: string) => new Blob([buffer], { type })
/** @public */
export const createBlob = (text: string, type: string) => createBlobUint8(_byteToUint8(text), type)
