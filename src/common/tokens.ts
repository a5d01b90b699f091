import { keccak_512 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { now } from './clock'
import { getCookie, removeCookie, setCookie } from './cookies'

/**
 * The session's token and the persistent login token, by the name of their header and cookie, with the key under which
 * the page stores them. The third credential is the bearer token (JWT).
 */
const keys = { headertoken: 'token', logintoken: 'logintoken' } as const
type TokenName = keyof typeof keys

interface StoredToken {
  token: string | null
  /** Whether the browser holds it as a cookie, and so sends it by itself. */
  cookie: boolean
}

interface HeaderBearer {
  headers: { get(name: string): string | null }
}

function storeFromHeader(answer: HeaderBearer, name: TokenName) {
  const value = answer.headers.get(name)
  if (value) localStorage.setItem(keys[name], value)
}

function read(name: TokenName): StoredToken {
  const held = getCookie(name)
  return held ? { token: held, cookie: true } : { token: localStorage.getItem(keys[name]), cookie: false }
}

export const storeHeaderToken = (answer: HeaderBearer) => storeFromHeader(answer, 'headertoken')
export const getHeaderToken = () => read('headertoken')
export const storePersistentToken = (answer: HeaderBearer) => storeFromHeader(answer, 'logintoken')
export const getPersistentToken = () => read('logintoken')

/** The headers that carry the tokens. The browser sends its cookies by itself, but only to the page's own origin. */
export function tokenHeaders(isOwnOrigin: boolean) {
  const headers: Record<string, string> = {}
  for (const name of ['headertoken', 'logintoken'] as const) {
    const token = isOwnOrigin && getCookie(name) ? null : localStorage.getItem(keys[name])
    if (token) headers[name] = token
  }
  return headers
}

/** @public */
export function storeRequestedPersistentToken(token: string) {
  localStorage.setItem('logintoken', token)
  setCookie('logintoken', token)
}

/** Deletes the persistent token. The sign-out request tells the back end about it. */
export function clearPersistentToken() {
  removeCookie('logintoken')
  localStorage.removeItem('logintoken')
}

export function storeJwtToken(answer: { jwt?: string | null }) {
  if (answer.jwt) localStorage.setItem('jwtToken', answer.jwt)
}

export const getJwtToken = () => localStorage.getItem('jwtToken')

/** Milliseconds until the header token expires: negative afterwards, 0 without a token, NaN if it can't be read. */
export function tokenExpirationTimeMs() {
  const { token } = getHeaderToken()
  if (!token) return 0
  try {
    return Number.parseInt(atob(token).split('/')[1] ?? '', 10) - now()
  } catch {
    return Number.NaN
  }
}

/** The digest that unlocks the phone offline: Keccak-512 with the padding of the SHA-3 submission. */
export const createHash = (username: string, password: string) =>
  bytesToHex(keccak_512(utf8ToBytes(username + password)))

/** @public */
export const backendVersion = () => localStorage.getItem('backendVersion')

/** @public */
export function isBackendVersionLargerOrEqualThan(...required: number[]) {
  const version = backendVersion()
  if (!version) return false
  if (version.startsWith('Error') || !version.includes('.')) return true
  for (const [place, part] of version.split('.').entries()) {
    const wanted = required[place]
    if (wanted === undefined) return true
    const found = Number(part)
    if (found > wanted) return true
    if (found < wanted) return false
  }
  return true
}
