import { keccak_512 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { now } from './clock'
import { getCookie, removeCookie, setCookie } from './cookies'

/** The three credentials: the session's header token, the persistent login token and the bearer token (JWT). */
interface StoredToken {
  token: string | null
  /** Whether the browser holds it as a cookie, and so sends it by itself. */
  cookie: boolean
}

interface HeaderBearer {
  headers: { get(name: string): string | null }
}

function storeFromHeader(answer: HeaderBearer, header: string, key: string) {
  const value = answer.headers.get(header)
  if (value) localStorage.setItem(key, value)
}

function read(cookie: string, key: string): StoredToken {
  const held = getCookie(cookie)
  return held ? { token: held, cookie: true } : { token: localStorage.getItem(key), cookie: false }
}

export const storeHeaderToken = (answer: HeaderBearer) => storeFromHeader(answer, 'headertoken', 'token')
export const getHeaderToken = () => read('headertoken', 'token')
export const storePersistentToken = (answer: HeaderBearer) =>
  storeFromHeader(answer, 'logintoken', 'logintoken')
export const getPersistentToken = () => read('logintoken', 'logintoken')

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
