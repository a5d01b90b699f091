import { setTime } from '../src/common/clock'
import { createBackend } from './createBackend'
import { demoCatalogues } from './demo/catalogues'
import { demoPeople } from './demo/people'
import { demoSettings } from './demo/settings'
import { preparedStore } from './preparedStore.fixture'
import { readSettings, type Settings } from './settings'

interface Answered<T = any> {
  status: number
  body: T
  headers: Record<string, string | undefined>
}

export type Ask = <T = any>(
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'OPTIONS',
  path: string,
  body?: object | string,
  headers?: Record<string, string>,
) => Promise<Answered<T>>

/** Noon of a summer Wednesday in Dublin. */
export const noon = Date.parse('2026-06-17T11:00:00Z')

/** A back end in memory with the demo organisation's settings, catalogues, people and teams; it is noon there. */
export function testBackend(
  changes: Partial<Settings> = {},
  prepare = [demoSettings, demoCatalogues, demoPeople],
) {
  setTime(noon)
  const settings = { ...readSettings({}), demoDays: 7, ...changes }
  const { store, isPrepared, keep } = preparedStore(settings, prepare)
  const backend = createBackend(settings, { store })
  if (!isPrepared) {
    store.transaction(() => prepare.forEach((part) => part(backend)))
    keep()
  }

  const ask: Ask = async (method, path, body?, headers = {}) => {
    const answer = await backend.app.inject({
      method,
      url: `/${path}`,
      headers: {
        ...(typeof body === 'string' ? { 'content-type': 'application/x-www-form-urlencoded' } : {}),
        ...headers,
      },
      payload: body,
    })
    const isJson = String(answer.headers['content-type']).startsWith('application/json')
    return {
      status: answer.statusCode,
      body: isJson ? answer.json() : (answer.body as any),
      headers: answer.headers as Record<string, string>,
    }
  }

  const login = (username: string, password: string, more: Record<string, string> = {}) =>
    ask('POST', 'login', new URLSearchParams({ username, password, ...more }).toString())

  /** Signs a user in and returns an `ask` in their name. */
  const as = async (username: string): Promise<Ask> => {
    const { demoPin, demoPassword } = backend.settings
    const { status, headers } = await login(username, username.startsWith('carer') ? demoPin : demoPassword)
    if (status !== 200) throw new Error(`${username} can't sign in`)
    return (method, path, body, more) =>
      ask(method, path, body, { headertoken: headers.headertoken!, ...more })
  }

  return { backend, ask, login, as }
}
