import { afterEach, describe, expect, it } from 'vitest'
import { setClock, setTime } from '../../src/common/clock'
import { noState, TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { createBackend } from '../createBackend'
import { noon, testBackend } from '../backend.fixture'

const password = 'Sampla-7391'
const endOf = (token: string | undefined) => Number(Buffer.from(token!, 'base64').toString().split('/')[1])

afterEach(() => setClock())

describe('a refused sign-in', () => {
  const wrongClock = { clientTime: `${noon - 6 * TIME_MINUTE},-60` }
  it.each([
    ['an old app first of all', 'nobody', 'x', { version: '4.9', ...wrongClock }, /^Unsupported version/],
    [
      'a wrong clock before a wrong name',
      'nobody',
      'x',
      wrongClock,
      /^Device clock not in sync,17816940\d+,5$/,
    ],
    ['an unknown name', 'nobody', password, {}, 'Bad credentials'],
    ['a wrong password', 'manager', 'sampla-7391', {}, 'Bad credentials'],
    ['an archived carer', 'carer.archived', '7391', {}, 'Bad credentials'],
  ])('%s', async (_, name, secret, more, text) => {
    const { login } = testBackend({ minAppVersion: '4.10' })
    const { status, body, headers } = await login(name, secret, { version: '4.18.4.0', ...more })
    expect([status, headers.headertoken]).toEqual([400, undefined])
    expect(body.errors['2000']).toMatch(text)
  })

  it('asks for a new PIN when the old one has expired, and refuses bad ones', async () => {
    const { login } = testBackend()
    const codeFor = async (name: string, secret: string, newPassword?: string) => {
      const { body } = await login(name, secret, newPassword === undefined ? {} : { newPassword })
      return Object.keys(body.errors ?? {})[0]
    }
    expect(await codeFor('carer.expired', '4862')).toBe('1001')
    for (const weak of ['123', '1234', '9876', '5555', '12a4']) {
      expect(await codeFor('carer.expired', '4862', weak)).toBe('2026')
    }
    expect(await codeFor('expired', 'Sampla-2024', '')).toBe('2017')
    expect(await codeFor('expired', 'Sampla-2024', ' new')).toBe('2018')
    expect(await codeFor('expired', 'Sampla-2024', 'a')).toBe('2029')
    expect(await codeFor('carer.expired', '4862', '4862')).toBe('2028')
    expect(await codeFor('carer.expired', '4862', '4863')).toBeUndefined()
    expect(await codeFor('carer.expired', '4862')).toBe('2000')
    expect(await codeFor('carer.expired', '4863')).toBeUndefined()
  })
})

it('accepts a PIN change that is sent again because its answer was lost, but no expired PIN', async () => {
  const { login } = testBackend()
  expect((await login('carer.expired', '1111', { newPassword: '4862' })).status).toBe(400)
  for (const newPassword of ['5927', '5927'])
    expect((await login('carer.expired', '4862', { newPassword })).status).toBe(200)
  expect((await login('carer.expired', '4862', { newPassword: '6038' })).status).toBe(400)
  expect((await login('carer.expired', '5927')).status).toBe(200)
})

it('lets a carer whom the office has renamed sign in with the old name until somebody else gets it', async () => {
  const { as, login } = testBackend()
  const admin = await as('admin')
  const { id } = (await login('carer2', '7391')).body.user
  await admin('PUT', `nurses/${id}`, { username: 'maeve' })
  for (const name of ['Carer2', 'maeve'])
    expect((await login(name, '7391')).body.user).toMatchObject({ id, username: 'maeve' })
  const other = { username: 'carer2', firstnames: 'Ann', lastname: 'Lee', password: '5927' }
  expect((await admin('POST', 'nurses', other)).status).toBe(200)
  expect((await login('carer2', '7391')).status).toBe(400)
  expect((await login('carer2', '5927')).body.user.id).not.toBe(id)
})

it('remembers nothing that strangers send, since it would fill the disk', async () => {
  const { backend, ask } = testBackend()
  await ask('POST', 'rp', { key: 'unknown' }, { 'idempotency-key': '1', 'if-match': noState })
  expect(backend.store.all('select * from done_once')).toEqual([])
})

it('checks every sign-in, even one with the idempotency key of another', async () => {
  const { ask } = testBackend()
  const signIn = (secret: string) =>
    ask('POST', 'login', `username=manager&password=${secret}`, { 'idempotency-key': '1' })
  expect([(await signIn(password)).status, (await signIn('wrong')).status]).toEqual([200, 400])
})

it('checks five wrong tries in a row, even if many arrive at once, then none for a minute', async () => {
  const { login } = testBackend()
  const answers = await Promise.all(Array.from({ length: 8 }, () => login('carer1', '1111')))
  const texts = answers.map(({ body }) => body.errors['2000'] as string)
  expect(texts.filter((text) => text === 'Bad credentials')).toHaveLength(5)
  expect((await login('carer1@example.org', '7391')).body).toEqual({ errors: { 2000: 'Too many attempts' } })
  expect((await login('carer2', '7391')).status).toBe(200)
  setTime(noon + 2 * TIME_MINUTE)
  expect((await login('carer1', '7391')).status).toBe(200)
})

it('makes a guesser wait longer each time, until the office sets a new PIN', async () => {
  const { as, login } = testBackend()
  const judged = async () => (await login('carer1', '1111')).body.errors['2000'] === 'Bad credentials'
  let count = 0
  for (let minute = 0; minute < 6 * 60; minute++) {
    setTime(noon + minute * TIME_MINUTE)
    while (await judged()) count++
  }
  expect(count).toBeLessThan(20)
  const admin = await as('admin')
  const [{ id }] = (await admin('GET', 'nurses')).body.filter((one: any) => one.username === 'carer1')
  await admin('PUT', `nurses/${id}`, { password: '2580' })
  expect((await login('carer1', '2580')).status).toBe(200)
})

it('lets carers sign in on their own phone while a stranger guesses, and counts wrong tries there separately', async () => {
  const { ask, login } = testBackend()
  const sent = (pin: string, held: Record<string, string>) =>
    ask('POST', 'login', `username=carer1&password=${pin}`, held)
  const [own, others] = await Promise.all(
    ['carer1', 'carer2'].map(async (name) => {
      const { logintoken } = (await login(name, '7391', { rememberMe: '1' })).headers
      return { logintoken: logintoken! }
    }),
  )
  const tooMany = { errors: { 2000: 'Too many attempts' } }
  for (let tries = 0; tries < 5; tries++) await sent('1111', others!)
  expect((await sent('7391', others!)).body).toEqual(tooMany)
  expect((await sent('7391', own!)).status).toBe(200)
  // The carer's own sign-in gives the stranger no new tries.
  expect((await sent('1111', {})).body).toEqual(tooMany)
  for (let tries = 0; tries < 5; tries++) await sent('1111', own!)
  expect((await sent('7391', own!)).body).toEqual(tooMany)
})

it('counts a wrong try with a new PIN as two, since both are compared', async () => {
  const { login } = testBackend()
  for (const newPassword of ['1112', '1113', '1114']) await login('carer1', '1111', { newPassword })
  expect((await login('carer1', '7391')).body).toEqual({ errors: { 2000: 'Too many attempts' } })
})

it.each([
  ['by the office', 'carer2', '7391', '2580'],
  ['by the user', 'admin', password, 'New-7391'],
])('a new password or PIN %s ends the other sessions', async (_, name, old, secret) => {
  const { ask, as, login } = testBackend()
  const admin = await as('admin')
  const { headers, body } = await login(name, old, { rememberMe: '1' })
  const path = `${name === 'admin' ? 'admins' : 'nurses'}/${body.user.id}`
  expect((await admin('PUT', path, { password: secret })).status).toBe(200)
  const held: Record<string, string>[] = [
    { logintoken: headers.logintoken! },
    { authorization: `Bearer ${body.jwt}` },
  ]
  for (const credentials of held) expect((await ask('GET', 'prefs', undefined, credentials)).status).toBe(401)
  expect((await admin('GET', 'prefs')).status).toBe(200)
})

it('answers with the person, the settings and no secret', async () => {
  const { login } = testBackend()
  const { body, headers } = await login('carer1', '7391')
  expect(body).toMatchObject({
    userRole: 'ROLE_CARER',
    user: { id: 21, teamsForNurse: [1], interruptions: [] },
  })
  expect(body.settings).toMatchObject({ id: 1, timeZoneOffset: 60 })
  expect(headers.logintoken).toBeUndefined()
  expect(headers['set-cookie']).toBe(`headertoken=${headers.headertoken}; Path=/; SameSite=Strict`)
  expect(JSON.stringify(body)).not.toMatch(/secret|PSOPPassword/)
})

describe('a session', () => {
  it('lasts half an hour from the last change; reading does not prolong it', async () => {
    const { as } = testBackend()
    const ask = await as('manager')
    setTime(noon + 20 * TIME_MINUTE)
    const changed = await ask('POST', 'prefs', { name: 'helper.1', type: 'helper', value: 'true' })
    expect(endOf(changed.headers.headertoken)).toBeGreaterThanOrEqual(noon + 50 * TIME_MINUTE)
    setTime(noon + 49 * TIME_MINUTE)
    expect(await ask('GET', 'prefs')).toMatchObject({
      status: 200,
      headers: expect.not.objectContaining({ headertoken: expect.anything() }),
    })
    setTime(noon + 51 * TIME_MINUTE)
    const late = await ask('POST', 'extendSession')
    expect([late.status, late.headers.headertoken]).toEqual([401, undefined])
  })

  it('is renewed by the login token of a phone, which also keeps the jwt valid', async () => {
    const { ask, login } = testBackend()
    const { headers, body } = await login('carer1', '7391', { rememberMe: '1' })
    const stale = { headertoken: headers.headertoken!, logintoken: headers.logintoken! }
    setTime(noon + TIME_DAY)
    const answer = await ask('GET', 'prefs', undefined, stale)
    expect([answer.status, endOf(answer.headers.headertoken) > noon]).toEqual([200, true])
    const bearer = { authorization: `Bearer ${body.jwt}` }
    expect((await ask('GET', 'prefs', undefined, bearer)).status).toBe(200)
    setTime(noon + 31 * TIME_DAY)
    expect((await ask('GET', 'prefs', undefined, { ...stale, ...bearer })).status).toBe(401)
  })

  it('sends a later end to a browser that only uses the jwt', async () => {
    const { ask, login } = testBackend()
    const { body } = await login('manager', password)
    const bearer = { authorization: `Bearer ${body.jwt}` }
    setTime(noon + 29 * TIME_MINUTE)
    const extended = await ask('POST', 'extendSession', undefined, bearer)
    expect(endOf(extended.headers.headertoken)).toBeGreaterThanOrEqual(noon + 59 * TIME_MINUTE)
    setTime(noon + 45 * TIME_MINUTE)
    expect((await ask('GET', 'prefs', undefined, bearer)).status).toBe(200)
    const preference = { name: 'helper.1', type: 'helper', value: 'true' }
    const changed = await ask('POST', 'prefs', preference, bearer)
    expect(endOf(changed.headers.headertoken)).toBeGreaterThanOrEqual(noon + 75 * TIME_MINUTE)
  })

  it('gives a form on another site no cookie: the user would work on as somebody else', async () => {
    const headers = { 'sec-fetch-site': 'cross-site' }
    const form = `username=coordinator&password=${password}`
    const answer = await testBackend().ask('POST', 'login', form, headers)
    expect([answer.status, answer.headers['set-cookie']]).toEqual([200, undefined])
  })

  it('ignores the cookie if a page of a neighbouring site sends it', async () => {
    const { ask, login } = testBackend()
    const cookie = `headertoken=${(await login('manager', password)).headers.headertoken}`
    const statusFrom = async (site: string) =>
      (await ask('POST', 'nurses', '', { cookie, 'sec-fetch-site': site })).status
    // Let in, then refused because fields are missing.
    expect(await statusFrom('same-origin')).toBe(400)
    expect(await statusFrom('same-site')).toBe(401)
  })

  it('opens nothing at an address that is typed into the browser of a locked phone', async () => {
    const { ask, login } = testBackend()
    const { headertoken } = (await login('carer1', '7391', { rememberMe: '1' })).headers
    const cookie = `headertoken=${headertoken}`
    const statusOf = async (mode: string, path = 'clients') =>
      (await ask('GET', path, undefined, { cookie, 'sec-fetch-mode': mode })).status
    expect(await statusOf('navigate')).toBe(401)
    expect(await statusOf('cors')).toBe(200)
    // The page opens files in windows of their own, at addresses that hold the token.
    const file = `files/987654321/a.pdf?headertoken=${headertoken}`
    expect(await statusOf('navigate', file)).toBe(404)
  })

  it('sets its cookie again for a browser that was closed and has kept only the token', async () => {
    const { ask, login } = testBackend()
    const { headertoken } = (await login('manager', password)).headers
    const cookieAfter = async (headers: Record<string, string>) =>
      (await ask('GET', 'prefs', undefined, headers)).headers['set-cookie']
    expect(await cookieAfter({ headertoken: headertoken! })).toContain(`headertoken=${headertoken};`)
    expect(await cookieAfter({ cookie: `headertoken=${headertoken}` })).toBeUndefined()
  })

  it('ends at sign-out together with its jwt, while other sessions go on', async () => {
    const { ask, login } = testBackend()
    const [one, other] = [await login('manager', password), await login('manager', password)]
    const cookie = { cookie: `a=b; headertoken=${one.headers.headertoken}` }
    const out = await ask('GET', 'logout', undefined, cookie)
    expect(out.headers['set-cookie']).toContain('Max-Age=0')
    const status = async (headers: Record<string, string>) =>
      (await ask('GET', 'prefs', undefined, headers)).status
    expect(await status(cookie)).toBe(401)
    expect(await status({ authorization: `Bearer ${one.body.jwt}` })).toBe(401)
    expect(await status({ headertoken: other.headers.headertoken! })).toBe(200)
    expect((await ask('GET', 'logout')).body).toEqual({})
  })

  it('outlives a restart, and its token is stored as a digest only', async () => {
    const { backend, login } = testBackend()
    const { headertoken } = (await login('manager', password)).headers
    const again = createBackend(backend.settings, { store: backend.store })
    const answer = await again.app.inject({ url: '/prefs', headers: { headertoken } })
    expect(answer.statusCode).toBe(200)
    const secret = Buffer.from(headertoken!, 'base64').toString().split('/')[2]!
    expect(JSON.stringify(backend.store.all('select * from credentials'))).not.toContain(secret)
  })

  it('ends when the user is archived', async () => {
    const { as } = testBackend()
    const [admin, carer] = [await as('admin'), await as('carer2')]
    expect((await admin('PUT', 'nurses/22', { enabled: false })).status).toBe(200)
    expect((await carer('GET', 'prefs')).status).toBe(401)
  })
})

describe('a lost password', () => {
  const form = (fields: Record<string, string>) => new URLSearchParams(fields).toString()

  it('is replaced by a link that works once and ends all sessions', async () => {
    const { ask, as, login } = testBackend()
    const manager = await as('manager')
    expect((await ask('POST', 'rp/forgot', form({ email: 'manager@example.org' }))).body).toEqual({
      status: 'OK',
    })
    const key = /#rp\/(\S+)/.exec((await ask('GET', 'outbox')).body)![1]!
    expect((await ask('POST', 'rp', form({ key, password: ' x' }))).body.errors).toHaveProperty('2018')
    expect((await ask('POST', 'rp', form({ key, password: 'New-7391' }))).status).toBe(200)
    expect((await ask('POST', 'rp', form({ key, password: 'Other-7391' }))).body.errors).toHaveProperty(
      '2004',
    )
    expect((await manager('GET', 'prefs')).status).toBe(401)
    expect((await login('manager', 'New-7391')).status).toBe(200)
  })

  it('is replaced by a link to the public address, whose cookies are sent only over https', async () => {
    const { ask, as, login } = testBackend({ publicAddress: 'https://care.example.org' })
    await ask('POST', 'rp/carer/forgot', form({ email: 'carer1' }))
    const { body } = await (await as('super'))('GET', 'outbox')
    expect(body).toMatch(/ PIN .* https:\/\/care\.example\.org\/phone#rp\//)
    // The proxy on this machine asks for everybody.
    expect((await ask('GET', 'outbox')).status).toBe(401)
    expect((await login('manager', password)).headers['set-cookie']).toMatch(/; Secure/)
  })

  it.each([
    ['rp/forgot', { email: 'admin' }, { status: 'NOEMAIL', sms: '*** **02' }],
    ['rp/forgot', { email: 'admin', sms: '0002' }, { status: 'OK' }],
    ['rp/forgot', { email: 'admin', sms: '1234' }, { status: 'NOUSER' }],
    ['rp/forgot', { email: 'enquiry' }, { status: 'NOVALID' }],
    ['rp/forgot', { email: 'nobody' }, { status: 'NOUSER' }],
    ['rp/carer/forgot', { email: 'manager' }, { status: 'NOUSER' }],
    ['rp/carer/forgot', { email: 'carer1' }, { status: 'OK' }],
  ])('%s %j', async (path, fields, answer) => {
    expect((await testBackend().ask('POST', path, form(fields as Record<string, string>))).body).toEqual(
      answer,
    )
  })

  it.each<Record<string, string>>([
    { host: 'care.example.org' },
    { 'x-forwarded-for': '10.0.0.7' },
    { forwarded: 'for=10.0.0.7' },
  ])('has a link that nobody can read through a proxy: %j', async (headers) => {
    expect((await testBackend().ask('GET', 'outbox', undefined, headers)).status).toBe(401)
  })

  it('does not make a phone ring again and again, and lets nobody guess its number', async () => {
    const { ask } = testBackend()
    const ask4 = async (sms: string) => {
      const { body } = await ask('POST', 'rp/forgot', form({ email: 'admin', sms }))
      return body.status ?? body.errors['2000']
    }
    expect([await ask4('0002'), await ask4('0002')]).toEqual(['OK', 'Just sent'])
    setTime(noon + 2 * TIME_MINUTE)
    expect(await ask4('0002')).toBe('OK')
    for (const wrong of ['0003', '0004', '0005', '0006', '0007']) expect(await ask4(wrong)).toBe('NOUSER')
    setTime(noon + 2.5 * TIME_MINUTE)
    expect(await ask4('0002')).toBe('Too many attempts')
  })

  it('can be replaced at once, even after many wrong tries', async () => {
    const { ask, login } = testBackend()
    for (let minute = 0; minute < 10; minute++) {
      setTime(noon + minute * TIME_MINUTE)
      for (let tries = 0; tries < 5; tries++) await login('admin', 'wrong')
    }
    expect((await login('admin', password)).body).toEqual({ errors: { 2000: 'Too many attempts' } })
    const { body } = await ask('POST', 'rp/forgot', form({ email: 'admin', sms: '0002' }))
    expect(body).toEqual({ status: 'OK' })
  })
})
