import sqlite from 'node-sqlite3-wasm'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { setClock } from '../src/common/clock'
import { all } from './roles'
import { testBackend } from './backend.fixture'

afterEach(() => setClock())

describe('wrong input is answered with an error code', () => {
  it.each([
    ['no JSON', 'PUT', 'teams/1', 'no json', 400],
    ['nothing', 'PUT', 'teams/1', 'null', 400],
    ['a list for a record', 'PUT', 'teams/1', '[]', 400],
    ['a colour by name', 'PUT', 'teams/1', '{"uicolor":"red"}', 400],
    ['a prototype', 'PUT', 'teams/1', '{"__proto__":{"a":1}}', 400],
    ['an id that is no number', 'PUT', 'teams/x', '{}', 400],
    ['an unknown id', 'PUT', 'teams/99', '{}', 404],
    ['no body', 'POST', 'teams', '', 400],
    ['a number for a part', 'PUT', 'nurses/21', '{"phonenumbers":5}', 400],
    ['null in a list', 'PUT', 'nurses/21', '{"certifications":[null]}', 400],
    ['a day that no month has', 'PUT', 'nurses/21', '{"dateOfBirth":"2026-02-30"}', 400],
    ['a time without a zone', 'POST', 'nurses/21/interruptions', '{"startTime":"2026-06-17T10:00"}', 400],
    ['a year before all others', 'PUT', 'nurses/21', '{"dateOfBirth":"0026-02-28"}', 400],
    ['an address with an accent', 'PUT', 'nurses/21', '{"email":"é@example.org"}', 400],
    [
      'a text that opens 200,000 lists',
      'PUT',
      'nurses/21',
      `{"custom1":${'['.repeat(200_000)}${']'.repeat(200_000)}}`,
      400,
    ],
    [
      'more own fields than anybody has',
      'PUT',
      'nurses/21',
      JSON.stringify({ custom1: Object.fromEntries(Array.from({ length: 1001 }, (_, key) => [key, {}])) }),
      400,
    ],
    ['more than any record holds', 'PUT', 'nurses/21', `{"notes":"${'x'.repeat(11_000_000)}"}`, 400],
    ['an unknown address', 'POST', 'nowhere', '{}', 404],
    ['a broken escape', 'PUT', 'teams/%E0%A4%A', '{}', 400],
    ['SQL in an id', 'GET', "nurses/1'%20or%201=1", undefined, 400],
    ['an id left out', 'GET', 'visits/rangeForNurse//0/1', undefined, 400],
    ['an unknown carer', 'GET', 'api/v2/ping/nurse/99/0/1', undefined, 404],
    ['too many ids', 'PUT', 'api/v2/visits/releaseVisits', `[${'5,'.repeat(9999)}5]`, 400],
  ] as const)('%s', async (_name, method, path, text, status) => {
    const { backend, login } = testBackend()
    const { headertoken } = (await login('manager', 'Sampla-7391')).headers
    const answer = await backend.app.inject({
      method,
      url: `/${path}`,
      headers: { headertoken, ...(text === undefined ? {} : { 'content-type': 'application/json' }) },
      payload: text,
    })
    expect(answer.statusCode).toBe(status)
    expect(Object.keys(answer.json().errors)).toHaveLength(1)
    expect(answer.body).not.toContain(' at ')
  })

  it('answers a fault of its own with an error code too, and undoes what was begun', async () => {
    const { backend, as } = testBackend()
    backend.route('POST', 'faulty', all, () => {
      backend.outbox.add('SMS', '+1', 'half')
      throw new Error('secret detail')
    })
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
    const answer = await (await as('manager'))('POST', 'faulty')
    expect(logged).toHaveBeenCalled()
    logged.mockRestore()
    expect([answer.status, JSON.stringify(answer.body).includes('secret')]).toEqual([500, false])
    expect(backend.outbox.latest(1)).toEqual([])
  })
})

it('answers that nothing can be saved while the disk is full, and saves again once there is room', async () => {
  const { backend, as } = testBackend()
  const manager = await as('manager')
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const writing = vi.spyOn(backend.store, 'run').mockImplementationOnce(() => {
    throw new sqlite.SQLite3Error('database or disk is full')
  })
  expect((await manager('POST', 'teams', { teamName: 'North' })).status).toBe(507)
  expect(writing).toHaveBeenCalled()
  logged.mockRestore()
  expect((await manager('POST', 'teams', { teamName: 'North' })).status).toBe(200)
})

it('refuses strangers before it reads what they send', async () => {
  const { backend } = testBackend()
  const headers = { 'content-type': 'application/json' }
  const answer = await backend.app.inject({ method: 'PUT', url: '/visits/1', headers, payload: 'no json' })
  expect(answer.statusCode).toBe(401)
})

it('lets only pages of known origins read its answers, refusals too', async () => {
  const { ask } = testBackend({ appOrigins: ['https://phone.example.org'] })
  const allowed = async (origin: string) =>
    (await ask('GET', 'prefs', undefined, { origin })).headers['access-control-allow-origin']
  expect(await allowed('https://phone.example.org')).toBe('https://phone.example.org')
  expect(await allowed('http://localhost:5173')).toBeUndefined()
  const preflight = { origin: 'https://phone.example.org', 'access-control-request-method': 'PUT' }
  expect(await ask('OPTIONS', 'prefs/1', undefined, preflight)).toMatchObject({
    status: 204,
    headers: { 'access-control-allow-headers': expect.stringContaining('headertoken') },
  })
  expect((await ask('OPTIONS', 'login')).status).toBe(200)
})

it('refuses a change to an outdated record, even if a proxy has turned its ETag into a weak one', async () => {
  const manager = await testBackend().as('manager')
  const { etag } = (await manager('GET', 'teams/1')).headers
  const save = (teamName: string) => manager('PUT', 'teams/1', { teamName }, { 'if-match': `W/${etag}` })
  expect((await save('Harbour')).status).toBe(200)
  expect((await save('Hill')).status).toBe(412)
})
