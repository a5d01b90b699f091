import { afterEach, expect, test, vi } from 'vitest'
import { setClock } from './clock'
import {
  createHash,
  getHeaderToken,
  isBackendVersionLargerOrEqualThan,
  storeHeaderToken,
  tokenExpirationTimeMs,
} from './tokens'

afterEach(() => {
  vi.unstubAllGlobals()
  setClock()
})

test.each([
  ['headertoken=C+/=; other=1', { token: 'C+/=', cookie: true }],
  ['headertoken=', { token: 'T', cookie: false }],
  ['xheadertoken=C', { token: 'T', cookie: false }],
])('the header token with the cookies "%s"', (cookie, held) => {
  vi.stubGlobal('document', { cookie })
  localStorage.setItem('token', 'T')
  storeHeaderToken({ headers: new Headers() })
  expect(getHeaderToken()).toEqual(held)
})

test.each([
  [null, 0],
  [btoa('5/1090000/x7'), 90_000],
  [btoa('5/910000/x7'), -90_000],
  [btoa('5'), Number.NaN],
  ['%', Number.NaN],
])('token %s expires in %d ms', (token, left) => {
  setClock({ now: () => 1_000_000, setTimeout: () => 0, clearTimeout: () => undefined })
  if (token) localStorage.setItem('token', token)
  expect(tokenExpirationTimeMs()).toBe(left)
})

test('the unlock digest is Keccak-512 as submitted, not as later standardised', () => {
  expect(createHash('', '')).toMatch(/^0eab42de4c3c[0-9a-f]{116}$/)
  expect(createHash('aino', 'ä1')).not.toBe(createHash('ä1', 'aino'))
})

test.each<[string | null, number[], boolean]>([
  [null, [1], false],
  ['Error: no version', [9], true],
  ['${version}', [9], true],
  ['4.18.4.0', [4, 18, 4, 0], true],
  ['4.18.4.0', [4, 19], false],
  ['4.18.4.0', [4, 17, 9, 9], true],
  ['4.18.4.0', [5], false],
  ['4.18.4.0', [4, 18, 4, 1], false],
  ['4.9.0.0', [4, 18], false],
])('back end %s has at least version %j: %s', (version, required, enough) => {
  if (version) localStorage.setItem('backendVersion', version)
  expect(isBackendVersionLargerOrEqualThan(...required)).toBe(enough)
})
