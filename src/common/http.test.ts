import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setCrashReporter } from '../platform/crashReports'
import { ApiUrls } from './ApiUrls'
import { setClock } from './clock'
import { pageEvents, vent } from './events'
import { request, RequestError, requestList, type RequestOptions } from './http'
import { renewSessionMark } from './session'
import { vl } from './vl'

const PAGE = 'https://office.test'
const iPad = 'Mozilla/5.0 (iPad; CPU OS 17_0 like Mac OS X)'

let sent: { url: string; headers: Record<string, string>; credentials?: string }[]
let answer: (url: string) => Response | Promise<Response>
let heard: unknown[][]

const json = (body: unknown, status = 200, headers: Record<string, string> = {}) =>
  new Response(JSON.stringify(body), { status, headers })

beforeEach(() => {
  sent = []
  heard = []
  answer = () => json({})
  vi.stubGlobal('location', { origin: PAGE, hostname: 'office.test' })
  vi.stubGlobal('document', { cookie: '' })
  vi.stubGlobal('navigator', { userAgent: 'Chrome' })
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) => {
    sent.push({ url, headers: call.headers as Record<string, string>, credentials: call.credentials })
    call.signal?.throwIfAborted()
    const ended = new Promise<never>((_, reject) => {
      call.signal?.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError')))
    })
    return Promise.race([answer(url), ended])
  })
  const hear =
    (name: string) =>
    (...values: unknown[]) =>
      void heard.push([name, ...values])
  pageEvents.on('logout', hear('logout'))
  for (const name of ['login:requestOnlineLogin', 'request:forbidden'] as const) vent.on(name, hear(name))
  localStorage.setItem('token', 'T')
  localStorage.setItem('logintoken', 'L')
  localStorage.setItem('jwtToken', 'J')
})

afterEach(() => {
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
  vent.clear()
  pageEvents.clear()
  setClock()
  setCrashReporter(null)
  vl.phoneApp = false
  vl.userRole = null
})

const credentialNames = ['headertoken', 'logintoken', 'Authorization', 'X-API-Version']
interface Setting {
  path?: string
  phone?: string
  gateway?: string
  cookie?: string
  agent?: string
  role?: string
  managerApi?: string
  options?: RequestOptions
}

test.each<[string, Setting, string, Record<string, string>]>([
  ['a browser', {}, `${PAGE}/visits`, { headertoken: 'T', logintoken: 'L' }],
  ['a cookie stands in for its header', { cookie: 'headertoken=C' }, `${PAGE}/visits`, { logintoken: 'L' }],
  [
    'but not on another origin',
    { cookie: 'headertoken=C; logintoken=D', gateway: 'https://gate.test/' },
    'https://gate.test/visits',
    { headertoken: 'T', logintoken: 'L' },
  ],
  [
    'an unfilled gateway counts as none',
    { gateway: '${GATEWAY}' },
    `${PAGE}/visits`,
    { headertoken: 'T', logintoken: 'L' },
  ],
  ['an iPad uses only the bearer token', { agent: iPad }, `${PAGE}/visits`, { Authorization: 'Bearer J' }],
  [
    'a carer sends the version',
    { role: 'ROLE_CARER', agent: iPad },
    `${PAGE}/visits`,
    { Authorization: 'Bearer J', 'X-API-Version': '1.1' },
  ],
  [
    "the phone asks its organisation's back end",
    { phone: 'https://Org.test/app/' },
    'https://org.test/app/visits?_=',
    { headertoken: 'T', logintoken: 'L' },
  ],
  ['an unknown host gets nothing', { path: 'https://else.test/x' }, 'https://else.test/x', {}],
  [
    'nor does a host whose name starts like ours',
    { path: 'https://office.test.else/x' },
    'https://office.test.else/x',
    {},
  ],
  [
    "nor does the page's server, if the back end is elsewhere",
    { phone: 'https://org.test', path: `${PAGE}/x` },
    `${PAGE}/x?_=`,
    {},
  ],
  [
    'the manager API on our own server',
    { path: '/manager-api/clients', role: 'ROLE_CARER' },
    `${PAGE}/manager-api/clients`,
    { Authorization: 'Bearer J' },
  ],
  [
    'the manager API on another server',
    { path: 'https://manage.test/clients', managerApi: 'https://manage.test' },
    'https://manage.test/clients',
    { Authorization: 'Bearer J' },
  ],
  [
    'a sign-in sends the credentials of the earlier one',
    { options: { credentials: 'signIn' } },
    `${PAGE}/visits`,
    { headertoken: 'T', logintoken: 'L' },
  ],
  ['a back end that is only being tried', { options: { credentials: 'none' } }, `${PAGE}/visits`, {}],
])('credentials: %s', async (_, setting, url, headers) => {
  const { path = 'visits', phone, gateway, cookie, agent, role, managerApi, options } = setting
  vl.phoneApp = !!phone
  if (phone) localStorage.setItem('vlBackend', phone)
  if (gateway) vi.stubGlobal('vlApiGateway', gateway)
  if (cookie) vi.stubGlobal('document', { cookie })
  if (agent) vi.stubGlobal('navigator', { userAgent: agent })
  if (managerApi) vi.stubEnv('VITE_MANAGER_API_DEFAULT', managerApi)
  vl.userRole = role ?? null

  await request(path, options)

  expect(sent[0]!.url.replace(/_=\d+$/, '_=')).toBe(url)
  const credentials = Object.entries(sent[0]!.headers).filter(([name]) => credentialNames.includes(name))
  expect(Object.fromEntries(credentials)).toEqual(headers)
})

test('every read on the phone has a unique address, so that no cache answers it', async () => {
  vl.phoneApp = true
  await request('visits?from=1')
  await request('visits?from=1')
  expect(sent[0]!.url).toMatch(/\/visits\?from=1&_=\d+$/)
  expect(sent[1]!.url).not.toBe(sent[0]!.url)
})

const fresh = { headertoken: 'T2', logintoken: 'L2' }

test.each([
  ['an answer', 'visits', 200, 'T2', 'L2'],
  ['a refusal', 'visits', 500, 'T2', 'L2'],
  ['never a 401', 'visits', 401, 'T', 'L'],
  ['another host', 'https://else.test/x', 200, 'T', 'L'],
  ['the manager API', '/manager-api/clients', 200, 'T', 'L'],
])("only the back end's answers bring fresh tokens: %s", async (_, path, status, token, logintoken) => {
  answer = () => json({}, status, fresh)
  await request(path).catch(() => undefined)
  expect([localStorage.getItem('token'), localStorage.getItem('logintoken')]).toEqual([token, logintoken])
})

test.each([200, 401])('an answer %i to a request of the last session changes nothing', async (status) => {
  let give!: (response: Response) => void
  answer = () => new Promise((resolve) => (give = resolve))
  const late = request('visits').catch(() => undefined)
  renewSessionMark()
  localStorage.removeItem('token')
  give(json({}, status, fresh))
  await late
  expect(localStorage.getItem('token')).toBeNull()
  expect(heard).toEqual([])
})

test.each<[string, Setting & { status?: number; hash?: boolean }, unknown[][]]>([
  ['a browser signs out', {}, [['logout', { reload: true }]]],
  ['a phone without offline unlocking signs out', { phone: PAGE }, [['logout', { reload: true }]]],
  ['a phone asks for an online sign-in', { phone: PAGE, hash: true }, [['login:requestOnlineLogin']]],
  ['a refused sign-in is left to its caller', { options: { credentials: 'signIn' } }, []],
  ['so is a refusal by the manager API', { path: '/manager-api/clients' }, []],
])('401: %s', async (_, { phone, hash, path = 'visits', options }, events) => {
  vl.phoneApp = !!phone
  if (hash) localStorage.setItem('sessionHash', 'x')
  answer = () => json({}, 401)
  await expect(request(path, options)).rejects.toMatchObject({ status: 401, statusText: 'error' })
  expect(heard).toEqual(events)
})

test.each([
  [{ errors: { 2016: 'Not your client' } }, 'Not your client'],
  [{ errors: { 2003: 'x' } }, ''],
  ['no body', ''],
])('a 403 with %j is reported, and the user is told', async (body, reason) => {
  const reports: unknown[] = []
  setCrashReporter({ send: (error, data) => void reports.push([error.message, data]) })
  answer = () => json(body, 403)
  await expect(request('clients/5', { method: 'DELETE' })).rejects.toThrow(RequestError)
  expect(heard).toEqual([['request:forbidden', reason]])
  expect(reports).toEqual([
    [
      'Attempt at accessing forbidden API method',
      { url: 'clients/5', type: 'DELETE', user: 'NO USER FOUND' },
    ],
  ])
})

test.each([
  ['its own origin', PAGE, false, true],
  ['another one', 'https://care.test', false, false],
  ['another one that knows them', 'https://care.test', true, true],
])('marks of a save go only to servers that accept them: %s', async (_where, root, knows, isSent) => {
  vl.phoneApp = true
  localStorage.setItem('vlBackend', root)
  const properties = knows ? [{ name: 'knowsContract', value: 'true' }] : []
  Object.assign(vl, { settings: () => ({ get: () => properties }) })
  await request('message', { method: 'POST', form: {}, once: 'once' })
  expect('Idempotency-Key' in sent[0]!.headers).toBe(isSent)
})

test.each<[string, () => Response | Promise<Response>, RequestOptions, boolean, object]>([
  ['whose answer is lost', () => Promise.reject(new TypeError('x')), { isNew: true }, false, {}],
  ['that a proxy gave up', () => new Response('', { status: 504 }), { isNew: true }, false, {}],
  ['that was refused', () => json({}, 400), { isNew: true }, false, { isPerhapsStored: false }],
  ['that may be sent again', () => json({}, 504), { isNew: true }, true, { isPerhapsStored: false }],
  ['that stores nothing new', () => json({}, 504), {}, false, { isPerhapsStored: false }],
])('a save %s', async (_, reply, options, knowsContract, failure) => {
  const properties = knowsContract ? [{ name: 'knowsContract', value: 'true' }] : []
  Object.assign(vl, { settings: () => ({ get: () => properties }) })
  answer = reply
  const call = request('medicines', { method: 'POST', json: {}, ...options })
  await expect(call).rejects.toMatchObject({ isPerhapsStored: true, ...failure })
})

test('a list that comes as null becomes an empty one, and other fields stay null', async () => {
  answer = () => json([{ given: [{ errors: null, notes: null }] }])
  const options = { lists: ['errors'] }
  expect(await requestList('records', options)).toEqual([{ given: [{ errors: [], notes: null }] }])
  answer = () => json(null)
  expect(await requestList('records')).toEqual([])
  answer = () => json({})
  await expect(requestList('records')).rejects.toThrow('not a list')
})

test('without network nothing has been sent', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  answer = () => Promise.reject(new TypeError('x'))
  await expect(request('medicines', { method: 'POST', isNew: true })).rejects.toMatchObject({
    isPerhapsStored: false,
  })
})

test('a request without an answer ends after five minutes, unless it sets its own time', async () => {
  const timers: [() => void, number][] = []
  setClock({
    now: () => 0,
    setTimeout: (run, ms) => timers.push([run, ms]),
    clearTimeout: () => undefined,
  })
  answer = () => new Promise(() => undefined)
  const requests = [request('visits'), request('login', { timeout: 45_000 })]
  expect(timers.map(([, ms]) => ms)).toEqual([300_000, 45_000])
  for (const [run] of timers) run()
  for (const one of requests)
    await expect(one).rejects.toMatchObject({ status: 0, statusText: 'timeout', responseText: '' })
})

test.each<[string, () => Response | Promise<Response>, RequestOptions, object]>([
  ['no network', () => Promise.reject(new TypeError('x')), {}, { status: 0, statusText: 'error' }],
  ['ended by the caller', () => json({}), { signal: AbortSignal.abort() }, { statusText: 'abort' }],
  ['an empty answer where a record belongs', () => new Response(''), {}, { statusText: 'parsererror' }],
  [
    'a refusal with its reasons',
    () => json({ errors: { 2003: 'gone' } }, 400),
    {},
    { status: 400, responseJSON: { errors: { 2003: 'gone' } } },
  ],
])('failure: %s', async (_, reply, options, failure) => {
  answer = reply
  await expect(request('visits/5', options)).rejects.toMatchObject(failure)
})

test('the addresses of the manager API follow the company code', () => {
  vi.stubEnv('VITE_ORGANISATION_HOST', 'care.org')
  vi.stubEnv('VITE_MANAGER_API_ORGANISATION', 'https://manage.care.org/')
  vl.phoneApp = true
  localStorage.setItem('vlBackend', 'https://one.test')
  expect(ApiUrls.MANAGER_API_CLIENTS).toBe('https://one.test/manager-api/clients')
  localStorage.setItem('backendName', 'https://App.Care.org')
  expect(ApiUrls.MANAGER_API_CLIENTS).toBe('https://manage.care.org/clients')
  expect(ApiUrls.getMobileApiRoot()).toBe('https://one.test/mobile-api')
})
