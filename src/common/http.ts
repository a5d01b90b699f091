import { trackError } from '../platform/crashReports'
import { ApiUrls } from './ApiUrls'
import { backendRoot, isBelow, isOwnOrigin } from './backendRoot'
import { now, startTimer, stopTimer } from './clock'
import { EUserRoleCarer, TIME_MINUTE } from './constants'
import { pageEvents, reqres, vent } from './events'
import { isIOS } from './isMobile'
import { isPropertyEnabled } from './properties'
import { EPropertyKnowsContract } from './propertyNames'
import { sessionMark, setSessionRefused } from './session'
import { signedInUser } from './signedIn'
import { getJwtToken, storeHeaderToken, storePersistentToken, tokenHeaders } from './tokens'
import { upload, type Call, type UploadProgress } from './upload'
import { vl } from './vl'

/** How long the app waits for an answer, unless a request sets its own time. @public */
export const EAjaxTimeout = 5 * TIME_MINUTE

export interface RequestOptions {
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'OPTIONS'
  /** Sent as JSON. */
  json?: unknown
  /** Sent as form fields. The name of a list is repeated for each entry. */
  form?: Record<string, string | number | (string | number)[] | null | undefined>
  /** Sent unchanged (files and pictures). */
  body?: FormData
  /** Called with how much of the body has been sent. */
  onProgress?: (progress: UploadProgress) => void
  headers?: Record<string, string>
  timeout?: number
  signal?: AbortSignal
  /**
   * What the answer contains. An empty "json" answer is an error unless it is to a DELETE, its status is 204 or
   * `mayBeEmpty` is set.
   */
  expect?: 'json' | 'text' | 'blob'
  mayBeEmpty?: boolean
  /** The names of lists in the answer, "" for the answer itself. Some back ends send null for an empty list. */
  lists?: readonly string[]
  /**
   * "none": no credentials are sent or stored, and the caller handles 401 and 403. For a back end that is only being
   * tried.
   * "signIn": the caller handles 401 and 403, and stores the answer's credentials. Those of an earlier sign-in are
   * sent, because they let the back end tell a user's own phone from strangers who guess.
   */
  credentials?: 'session' | 'signIn' | 'none'
  /** The `ETag` that the record had when it was read. If it has another one by now, the back end refuses the change with 412. */
  over?: string | null
  /** Requests with the same key are carried out only once, because the answer to the first one may have been lost. */
  once?: string
  /** The request stores something new. A back end that ignores the marks of a save would store a repeated one twice. */
  isNew?: boolean
}

export interface Answer<T> {
  data: T
  status: number
  headers: Headers
}

interface AboutFailure {
  status?: number
  responseText?: string
  reasonPhrase?: string
  url: string
  mayDouble?: boolean
  cause?: unknown
}

/** Why a request failed, and what the back end said. Status 0 means that there was no answer. */
export class RequestError extends Error {
  readonly status: number
  readonly statusText: 'error' | 'timeout' | 'abort' | 'parsererror'
  readonly responseText: string
  /** The answer's reason phrase ("Not Found"). HTTP/2 has none. */
  readonly reasonPhrase: string
  readonly url: string
  /** Something new may have been stored although no answer says so. Sending it again might store it twice. */
  readonly isPerhapsStored: boolean

  constructor(statusText: RequestError['statusText'], about: AboutFailure) {
    super(`${statusText} ${about.status ?? 0} ${about.url.split('?')[0]}`, { cause: about.cause })
    this.name = 'RequestError'
    this.status = about.status ?? 0
    this.statusText = statusText
    this.responseText = about.responseText ?? ''
    this.reasonPhrase = about.reasonPhrase ?? ''
    this.url = about.url
    this.isPerhapsStored = !!about.mayDouble && isUnclear(this)
  }

  get responseJSON(): ErrorBody | null {
    return errorBody(this.responseText)
  }
}

/** An answer's body as JSON, or null. */
export function errorBody(text: string): ErrorBody | null {
  try {
    const body: unknown = JSON.parse(text)
    return body && typeof body === 'object' ? (body as ErrorBody) : null
  } catch {
    return null
  }
}

export interface ErrorBody {
  errors?: Record<string, string | { params?: Record<string, unknown>; [other: string]: unknown }>
  data?: unknown
  [other: string]: unknown
}

export const isAbort = (error: unknown) => error instanceof RequestError && error.statusText === 'abort'

/** Whether it is unclear if the back end has carried out the request: the answer is lost or says nothing. */
export const isUnclear = (error: unknown) =>
  error instanceof RequestError &&
  (error.status === 0 || error.status >= 500 || error.statusText === 'parsererror')

let requestCounter = 0

/** The full address of a path. Relative paths are on the current back end. */
function addressOf(path: string) {
  return /^https?:/i.test(path) ? path : `${backendRoot()}/${path.replace(/^\//, '')}`
}

function bearer(): Record<string, string> {
  const jwt = getJwtToken()
  return jwt ? { Authorization: `Bearer ${jwt}` } : {}
}

function credentialHeaders(address: string) {
  const headers = isIOS() ? bearer() : tokenHeaders(isOwnOrigin(address))
  if (vl.userRole === EUserRoleCarer) headers['X-API-Version'] = '1.1'
  return headers
}

/** The marks of a save. Another origin may not allow them: the browser would then block the whole request. */
function markHeaders(address: string, { over, once }: RequestOptions): Record<string, string> {
  if (!isOwnOrigin(address) && !isPropertyEnabled(EPropertyKnowsContract)) return {}
  return { ...(over && { 'If-Match': over }), ...(once && { 'Idempotency-Key': once }) }
}

function bodyOf({ json, form, body }: RequestOptions): { body?: BodyInit; headers: Record<string, string> } {
  if (body) return { body, headers: {} }
  if (form) {
    const fields = new URLSearchParams()
    for (const [name, value] of Object.entries(form)) {
      for (const one of Array.isArray(value) ? value : [value])
        if (one != null) fields.append(name, String(one))
    }
    return {
      body: fields.toString(),
      headers: { 'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8' },
    }
  }
  if (json !== undefined) {
    return { body: JSON.stringify(json), headers: { 'Content-Type': 'application/json' } }
  }
  return { headers: {} }
}

/** Sends a request and reads the answer, unless that takes too long or the caller gives up. */
async function exchange(
  address: string,
  call: Omit<Call, 'signal'> & Pick<RequestInit, 'credentials'>,
  { signal, timeout = EAjaxTimeout, onProgress, expect }: RequestOptions,
  about: AboutFailure,
) {
  const controller = new AbortController()
  let timedOut = false
  const timer = startTimer(() => {
    timedOut = true
    controller.abort()
  }, timeout)
  const abort = () => controller.abort()
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  try {
    const sent = { ...call, signal: controller.signal }
    const response = await (onProgress ? upload(address, sent, onProgress) : fetch(address, sent))
    const content = expect === 'blob' && response.ok ? await response.blob() : await response.text()
    return { response, content }
  } catch (cause) {
    const statusText = timedOut ? 'timeout' : controller.signal.aborted ? 'abort' : 'error'
    throw new RequestError(statusText, { ...about, cause })
  } finally {
    stopTimer(timer)
    signal?.removeEventListener('abort', abort)
  }
}

/**
 * The only way to the back end. It adds the address and the credentials, stores fresh credentials from the answer, and
 * handles time-outs, 401 and 403 for all callers. Throws a RequestError.
 */
export async function request<T = unknown>(path: string, options: RequestOptions = {}): Promise<Answer<T>> {
  const { method = 'GET', credentials = 'session', expect = 'json', lists } = options
  const address = addressOf(path)
  // The manager API and the mobile API accept only the bearer token, and their refusals don't end the session.
  const toService = [ApiUrls.getManagerApiRoot(), ApiUrls.getMobileApiRoot()].some((root) =>
    isBelow(address, root),
  )
  const toBackend = !toService && isBelow(address, backendRoot())
  const withTokens = toBackend && credentials !== 'none'
  const mark = sessionMark()
  const uncached = vl.phoneApp && method === 'GET'
  const url = uncached
    ? `${address}${address.includes('?') ? '&' : '?'}_=${now() + ++requestCounter}`
    : address
  const { body, headers } = bodyOf(options)
  const call = {
    method,
    body,
    credentials: withTokens ? ('same-origin' as const) : ('omit' as const),
    headers: {
      Accept: 'application/json',
      ...headers,
      ...(withTokens && credentialHeaders(address)),
      ...(toService && credentials === 'session' && bearer()),
      ...markHeaders(address, options),
      ...options.headers,
    },
  }
  // Without network, nothing is sent.
  const isSent = globalThis.navigator?.onLine !== false
  const mayDouble = options.isNew && isSent && !isPropertyEnabled(EPropertyKnowsContract)
  const about = { url: path, mayDouble }
  const { response, content } = await exchange(url, call, options, about)

  if (toBackend && credentials === 'session' && mark === sessionMark())
    followUp(response, path, method, content)

  const answer = {
    ...about,
    status: response.status,
    responseText: typeof content === 'string' ? content : '',
    reasonPhrase: response.statusText,
  }
  if (!response.ok) throw new RequestError('error', answer)
  const mayBeEmpty = options.mayBeEmpty || method === 'DELETE' || response.status === 204
  return {
    data: read(content, expect, mayBeEmpty, answer, lists) as T,
    status: response.status,
    headers: response.headers,
  }
}

/** For an answer that is a list. Some back ends send null for an empty one. */
export async function requestList<T>(path: string, options: RequestOptions = {}): Promise<T[]> {
  const { data } = await request<T[]>(path, { ...options, lists: ['', ...(options.lists ?? [])] })
  if (!Array.isArray(data)) throw new TypeError('The answer is not a list')
  return data
}

function read(
  content: string | Blob,
  expect: RequestOptions['expect'],
  mayBeEmpty: boolean,
  about: AboutFailure,
  lists?: readonly string[],
): unknown {
  if (expect !== 'json') return content
  if (content === '' && mayBeEmpty) return null
  try {
    return JSON.parse(
      content as string,
      lists && ((name, value: unknown) => (value === null && lists.includes(name) ? [] : value)),
    )
  } catch {
    throw new RequestError('parsererror', about)
  }
}

/** Updates the session after every answer from the back end. */
function followUp(response: Response, path: string, method: string, content: string | Blob) {
  if (response.status === 401) {
    setSessionRefused(true)
    // Don't interrupt a user who is typing the PIN.
    if (reqres.request('login:isUnderWay')) return
    if (vl.phoneApp && localStorage.getItem('sessionHash')) vent.fire('login:requestOnlineLogin')
    else pageEvents.fire('logout', { reload: true })
    return
  }
  storeHeaderToken(response)
  storePersistentToken(response)
  if (response.status === 403) {
    trackError(new Error('Attempt at accessing forbidden API method'), {
      url: path,
      type: method,
      user: signedInUser()?.get('username') || 'NO USER FOUND',
    })
    const reason = errorBody(content as string)?.errors?.['2016']
    vent.fire('request:forbidden', typeof reason === 'string' ? reason : '')
  }
}
