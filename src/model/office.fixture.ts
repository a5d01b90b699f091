import { runInAction } from 'mobx'
import { vi } from 'vitest'
import { setTime } from '../common/clock'
import { pageEvents, vent } from '../common/events'
import { EPropertyKnowsContract } from '../common/propertyNames'
import { storeHeaderToken, storeJwtToken } from '../common/tokens'
import { vl } from '../common/vl'
import { deleteCollections, recreateCollections } from './globalCollections'
import type { SettingsRecord } from './settings/SettingsRecord'
import { storeSettings } from './settings/vlAppSettings'
import { User } from './user/User'

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

/** Sends a request as one user, bypassing the app, and returns the body. Throws if the back end refuses it. */
export type Ask = <T = any>(method: Method, path: string, body?: object) => Promise<T>

/** The back end is a separate program whose types aren't compatible with the app's. */
interface StandIn {
  backend: {
    now(): number
    app: { inject(call: object): Promise<{ statusCode: number; payload: string; headers: object }> }
  }
  as(
    username: string,
  ): Promise<(method: Method, path: string, body?: object) => Promise<{ status: number; body: any }>>
}
interface Fixture {
  testBackend(settings: object, prepare: unknown[]): StandIn
}

/** Answers like a back end, or fails like a network. */
type Network = (
  request: { method: Method; path: string; body?: string },
  go: () => Promise<Response>,
) => Promise<Response>

/**
 * The office's browser with a signed-in user, against the whole stand-in back end with its demo organisation, in memory. It is
 * noon on a Wednesday. `as(name)` sends requests as a colleague. `network` lets a test hold, lose or count requests.
 */
export async function openOffice(username = 'manager', settings: object = {}) {
  const load = (file: string) => vi.importActual<any>(`../../backend/${file}`)
  const [{ testBackend }, { prepareOrganisation }] = (await Promise.all([
    load('backend.fixture'),
    load('demo/index'),
  ])) as [Fixture, { prepareOrganisation: unknown }]
  const { backend, as } = testBackend({ demoDays: 1, ...settings }, [prepareOrganisation])
  // The app and the back end are separate programs, so each has its own clock.
  setTime(backend.now())

  const office = {
    backend,
    requests: [] as string[],
    network: ((_request, go) => go()) as Network,
    /** From now on, requests (of one method, or all) arrive, but their answers are lost. */
    loseAnswers(method?: Method): void {
      office.network = async (request, go) => {
        const answer = await go()
        if (!method || method === request.method) throw new TypeError('Failed to fetch')
        return answer
      }
    },
    /** From now on, this is an organisation's own back end that doesn't declare that it knows the whole contract. */
    becomeOwn(): void {
      const settings = vl.settings().toJSON()
      const properties = settings.properties.filter(({ name }) => name !== EPropertyKnowsContract)
      storeSettings({ ...settings, properties })
    },
    async as(name: string): Promise<Ask> {
      const ask = await as(name)
      return async (method, path, body) => {
        const answer = await ask(method, path, body)
        if (answer.status >= 400) throw new Error(`${method} ${path}: ${JSON.stringify(answer.body)}`)
        return answer.body
      }
    },
  }

  vi.stubGlobal('location', { origin: 'http://home', pathname: '/', hostname: 'home' })
  vi.stubGlobal('fetch', async (url: string, { method = 'GET', body, headers, signal }: RequestInit) => {
    const path = url.slice('http://home/'.length)
    office.requests.push(`${method} ${path}`)
    // Like in a browser, headers can't contain line breaks or emoji.
    const sent = Object.fromEntries(new Headers(headers))
    const go = async () => {
      const {
        statusCode,
        payload,
        headers: answered,
      } = await backend.app.inject({
        method,
        url: `/${path}`,
        headers: sent,
        payload: body,
      })
      const answer = new Response([204, 304].includes(statusCode) ? null : payload, {
        status: statusCode,
        headers: Object.fromEntries(Object.entries(answered).map(([name, value]) => [name, String(value)])),
      })
      signal?.throwIfAborted()
      return answer
    }
    return office.network({ method: method as Method, path, body: body as string }, go)
  })

  const form = new URLSearchParams({
    username,
    password: 'Sampla-7391',
    clientTime: `${backend.now()},0`,
    version: '4.18.4.0',
  })
  const answer = await fetch('http://home/login', {
    method: 'POST',
    body: form.toString(),
    headers: { 'content-type': 'application/x-www-form-urlencoded' },
  })
  const signedIn = (await answer.json()) as {
    jwt: string
    user: object
    userRole: string
    settings: SettingsRecord
  }
  if (!answer.ok) throw new Error(`${username} can't sign in: ${JSON.stringify(signedIn)}`)
  vent.fire('logout')
  deleteCollections()
  localStorage.setItem('user', JSON.stringify(signedIn.user))
  storeHeaderToken(answer)
  storeJwtToken(signedIn)
  storeSettings(signedIn.settings)
  runInAction(() => {
    Object.assign(vl, { user: new User(signedIn.user), userRole: signedIn.userRole, phoneApp: false })
  })
  pageEvents.clear()
  recreateCollections()
  office.requests.length = 0
  return office
}
