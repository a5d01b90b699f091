import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { vl } from '../../common/vl'
import { changeBackend, rootOfCompanyCode } from './companyCode'

beforeEach(() => vi.stubGlobal('location', { origin: 'https://phone.test' }))
afterEach(() => {
  vi.unstubAllGlobals()
  vl.phoneApp = false
})

it.each<[code: string, domain: string, root: string | null]>([
  ['', 'care.test', 'https://app.care.test'],
  ['app', 'care.test', 'https://app.care.test'],
  ['Acme', 'care.test', 'https://acme.care.test'],
  ['httpcare', 'care.test', 'https://httpcare.care.test'],
  ['', '', 'https://phone.test'],
  ['app', '', 'https://phone.test'],
  ['acme', '', null],
  // None of these may choose another host.
  ['acme.example/x', 'care.test', null],
  ['evil.test#', 'care.test', null],
  ['me@evil.test:1', 'care.test', null],
  ['.', 'care.test', null],
  ['https://own.test/api/', 'care.test', 'https://own.test/api'],
  ['https://me:secret@own.test/?a=b&c', '', 'https://own.test'],
  // Health data may travel unencrypted only within this machine.
  ['http://own.test', '', null],
  ['HTTP://localhost:8081', '', 'http://localhost:8081'],
  ['http://127.0.0.1:8081/', '', 'http://127.0.0.1:8081'],
  ['http://127.0.0.1.evil.test', '', null],
  ['https://', '', null],
])('the code "%s" in the domain "%s" stands for %s', (code, domain, root) => {
  expect(rootOfCompanyCode(code, domain)).toBe(root)
})

it.each([
  ['changed', () => new Response('{}'), 'https://new.test'],
  ['not found', () => new Response('', { status: 404 }), 'https://old.test'],
  ['no network', () => Promise.reject(new TypeError('Failed to fetch')), 'https://old.test'],
] as const)('switches to another back end only if it answers: %s', async (result, answer, root) => {
  vl.phoneApp = true
  localStorage.setItem('vlBackend', 'https://old.test')
  localStorage.setItem('token', 'T')
  const send = vi.fn<(url: string, call: RequestInit) => unknown>(answer)
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) => send(url, call))

  expect(await changeBackend('https://new.test')).toBe(result)
  expect(localStorage.getItem('vlBackend')).toBe(root)
  expect(localStorage.getItem('backendName')).toBe(result === 'changed' ? 'https://new.test' : null)
  const [url, { method, headers }] = send.mock.calls[0]!
  expect([url, method, headers]).toEqual([
    'https://new.test/login',
    'OPTIONS',
    { Accept: 'application/json' },
  ])
})
