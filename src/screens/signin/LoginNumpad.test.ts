import { notifications, notificationsStore } from '@mantine/notifications'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setClock } from '../../common/clock'
import { pageEvents, reqres, vent } from '../../common/events'
import { hasLiveSession, setSessionRefused } from '../../common/session'
import { storage } from '../../common/storage'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { User } from '../../model/user/User'
import { TestClock } from '../../offline/device.fixture'
import { LoginNumpad } from './LoginNumpad'
import { createOfflineLogin, OFFLINE_LOGIN_TIMEOUT } from './offlineLogin'

let clock: TestClock
let heard: string[]
let endings: (() => void)[]
/** The sign-in requests sent, each to be answered by the test. */
let sent: {
  pathname: string
  headers: Record<string, string>
  form: Record<string, string>
  answer: (response: Response | Error) => void
}[]

const carer = { id: 7, username: 'ann' }
const accepted = (user: object = carer) =>
  new Response(
    JSON.stringify({ jwt: 'J', user, userRole: 'ROLE_CARER', settings: { id: 1 }, userAuthId: 70 }),
    {
      headers: { headertoken: 'T', logintoken: 'L' },
    },
  )
const refused = (errors: object) => new Response(JSON.stringify({ errors }), { status: 400 })

beforeEach(() => {
  clock = new TestClock()
  heard = []
  sent = []
  vl.phoneApp = true
  vl.user = new User()
  vi.stubGlobal('location', { origin: 'https://phone.test', hostname: 'phone.test' })
  vi.stubGlobal('fetch', (url: string, { body, headers, signal }: RequestInit) => {
    return new Promise<Response>((resolve, reject) => {
      signal!.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError')))
      const form = Object.fromEntries(new URLSearchParams(body as string))
      const { pathname } = new URL(url)
      sent.push({
        pathname,
        headers: headers as Record<string, string>,
        form,
        answer: (it) => (it instanceof Error ? reject(it) : resolve(it)),
      })
    })
  })
  const hear = (name: string) => () => void heard.push(name)
  endings = [
    ...(['login', 'login:offlineLogin'] as const).map((name) => pageEvents.on(name, hear(name))),
    ...(['login:onlineRestored', 'login:requestOnlineLogin'] as const).map((name) =>
      vent.on(name, hear(name)),
    ),
  ]
})

afterEach(() => {
  vi.unstubAllGlobals()
  for (const end of endings) end()
  setClock()
  vl.phoneApp = false
})

function open(options: { returnLockscreen?: boolean; onClose?: () => void } = {}) {
  const numpad = new LoginNumpad({ version: '4.18.4.0', ...options })
  numpad.refreshData('ann')
  return numpad
}

function typePin(numpad: LoginNumpad, pin: string) {
  for (const digit of pin) numpad.entry.type(digit)
  void numpad.login()
}

async function answer(response: Response | Error, request = sent.at(-1)!) {
  request.answer(response)
  await clock.pass(0)
}

/** A phone on which Ann has signed in with the PIN 7391. */
async function signedIn() {
  typePin(open(), '7391')
  await answer(accepted())
  vl.user = new User(carer)
  heard = []
  sent = []
}

describe('a first sign-in', () => {
  it('sends the PIN once, stores the answer and announces the sign-in', async () => {
    localStorage.setItem('leftover', 'of another organisation')
    const numpad = open()
    typePin(numpad, '7391')
    void numpad.login()
    expect(sent.map(({ form }) => form)).toEqual([
      {
        username: 'ann',
        password: '7391',
        clientTime: `${clock.time},-120`,
        platform: 'VL/Phone',
        rememberMe: '1',
        version: '4.18.4.0',
      },
    ])
    await answer(accepted())
    expect(heard).toEqual(['login'])
    expect({
      ...stored('jwtToken', 'token', 'logintoken', 'userRole', 'lastUserAuthId', 'backendName'),
    }).toEqual({
      jwtToken: 'J',
      token: 'T',
      logintoken: 'L',
      userRole: 'ROLE_CARER',
      lastUserAuthId: '70',
      backendName: 'app',
    })
    expect(localStorage.getItem('leftover')).toBeNull()
    expect(hasLiveSession()).toBe(true)
  })

  it.each([
    ['was cancelled', (numpad: LoginNumpad) => numpad.cancelLogin()],
    ['was interrupted by choosing another user', (numpad: LoginNumpad) => numpad.refreshData('ben')],
  ])('that %s leaves nothing behind', async (_, giveUp) => {
    const numpad = open()
    typePin(numpad, '7391')
    giveUp(numpad)
    await answer(accepted())
    expect(stored('token', 'user')).toEqual({ token: null, user: null })
    expect(heard).toEqual([])
    expect(numpad).toMatchObject({ isLoading: false, message: null, failedAttempts: 0 })
  })

  it('keeps the PIN when there was no answer, and asks about the company code after the third failure', async () => {
    const numpad = open()
    typePin(numpad, '7391')
    await answer(new TypeError('Failed to fetch'))
    expect(numpad).toMatchObject({
      message: { text: 'general.network connection lost' },
      entry: { pin: '7391' },
    })
    for (const text of ['login.authentication failed mobile', 'login.remembered company code']) {
      typePin(numpad, '11')
      await answer(refused({ 2000: 'Bad credentials' }))
      expect(numpad).toMatchObject({ message: { text }, entry: { pin: '' } })
    }
  })

  it('makes room on a full phone without losing an unsent note, and succeeds even if cleaning the cache fails', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    reqres.setHandler('cache:clean', vi.fn<() => Promise<void>>().mockRejectedValueOnce(new Error('full')))
    typePin(open(), '7391')
    storage.write({ id: 'choice', value: 'a', resetOnRefresh: true })
    storage.writeDraft('note', 'The lock sticks')
    const { setItem } = localStorage
    vi.spyOn(localStorage, 'setItem').mockImplementation((key, value) => {
      if (storage.read('choice')) throw new DOMException('full', 'QuotaExceededError')
      setItem(key, value)
    })
    await answer(accepted())
    vi.restoreAllMocks()
    expect(heard).toEqual(['login'])
    expect(storage.read('note')?.value).toBe('The lock sticks')
    expect(localStorage.getItem('user')).toBe(JSON.stringify(carer))
  })
})

it('asks twice for a new PIN in place of an expired or weak one', async () => {
  const numpad = open()
  typePin(numpad, '4862')
  await answer(refused({ 1001: 'expired' }))
  expect(numpad.prompt).toBe('login.inputNewPin')
  typePin(numpad, '1234')
  expect(numpad.prompt).toBe('login.inputPinConfirm')
  typePin(numpad, '1235')
  expect(numpad).toMatchObject({ areNewPinsDifferent: true, prompt: 'login.inputNewPin' })
  for (const pin of ['1234', '1234']) typePin(numpad, pin)
  await answer(refused({ 2026: 'weak' }))
  expect(numpad).toMatchObject({ message: { text: 'login.weak pin' }, prompt: 'login.inputNewPin' })
  for (const pin of ['5927', '5927']) typePin(numpad, pin)
  await answer(new TypeError('Failed to fetch'))
  void numpad.login()
  expect(sent.map(({ form }) => [form.password, form.newPassword])).toEqual([
    ['4862', undefined],
    ['4862', '1234'],
    ['4862', '5927'],
    ['4862', '5927'],
  ])
  await answer(accepted())
  vl.user = new User(carer)

  const onClose = vi.fn<() => void>()
  typePin(open({ returnLockscreen: true, onClose }), '4862')
  expect(onClose).not.toHaveBeenCalled()
  typePin(open({ returnLockscreen: true, onClose }), '5927')
  expect(onClose).toHaveBeenCalled()
})

describe('the lock screen', () => {
  beforeEach(signedIn)

  it.each([
    ['opens at once', OFFLINE_LOGIN_TIMEOUT, '7391', 1],
    ['waits for the back end a day after the last sign-in', OFFLINE_LOGIN_TIMEOUT + 1, '7391', 0],
    ['waits for the back end after another PIN', 0, '7390', 0],
  ])('%s', async (_, age, pin, times) => {
    clock.time += age
    const onClose = vi.fn<() => void>()
    typePin(open({ returnLockscreen: true, onClose }), pin)
    expect(onClose).toHaveBeenCalledTimes(times)
    expect(heard).toEqual(times ? ['login:offlineLogin'] : [])
    await answer(accepted())
    expect(onClose).toHaveBeenCalledTimes(1)
    expect(heard.slice(times)).toEqual(['login:onlineRestored'])
  })

  it('keeps the phone sending after a wrong PIN and without network', async () => {
    typePin(open({ returnLockscreen: true }), '1111')
    await answer(refused({ 2000: 'Bad credentials' }))
    expect(hasLiveSession()).toBe(true)
    setSessionRefused(true)
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(new TypeError('Failed to fetch'))
    expect(hasLiveSession()).toBe(true)
  })

  it.each(['<p>Accept the terms', '{}'])('opens although a proxy has answered: %s', async (text) => {
    setSessionRefused(true)
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(new Response(text))
    expect(heard).toEqual(['login:offlineLogin'])
    expect(hasLiveSession()).toBe(true)
    expect(localStorage.getItem('user')).toBe(JSON.stringify(carer))
  })

  it.each([
    ['a back-end error', 503],
    ["a proxy's login page", 401],
  ])('stays open after %s, and lets the phone send again half a minute later', async (_, status) => {
    setSessionRefused(true)
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(new Response('<p>Sign in', { status }))
    expect(heard).toEqual(['login:offlineLogin'])
    // If the back end still refused the session, the lock screen would return at once.
    expect(hasLiveSession()).toBe(false)
    await clock.pass(30_000)
    expect(hasLiveSession()).toBe(true)
  })

  it.each([
    ['sends nothing more for the next carer', 'ben', false],
    ['keeps sending for the same carer', 'ann', true],
  ])('%s if the phone has no room for the answer', async (_, username, isLive) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const numpad = open({ returnLockscreen: true })
    numpad.refreshData(username)
    typePin(numpad, '7391')
    const { setItem } = localStorage
    vi.spyOn(localStorage, 'setItem').mockImplementation((key, value) => {
      if (key === 'settings') throw new DOMException('full', 'QuotaExceededError')
      setItem(key, value)
    })
    await answer(accepted())
    vi.restoreAllMocks()
    expect(hasLiveSession()).toBe(isLive)
  })

  it.each([
    ['ann', 'login.authentication failed mobile'],
    ['ben', 'general.network connection lost'],
  ])('without network judges only the PIN of the last user: %s', async (username, text) => {
    const numpad = open({ returnLockscreen: true })
    numpad.refreshData(username)
    typePin(numpad, '5927')
    await answer(new TypeError('Failed to fetch'))
    expect(numpad.message?.text).toBe(text)
  })

  it('opens without network, and ignores an answer that comes after the sign-out', async () => {
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(new TypeError('Failed to fetch'))
    typePin(open({ returnLockscreen: true }), '7391')
    localStorage.removeItem('user')
    pageEvents.fire('logout:complete')
    await answer(accepted())
    expect(heard).toEqual(['login:offlineLogin', 'login:offlineLogin'])
  })

  it('returns when the back end refuses the PIN that opened it, and says why', async () => {
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(refused({ 1001: 'expired' }))
    expect(heard).toEqual(['login:offlineLogin', 'login:requestOnlineLogin'])
    expect(localStorage.getItem('sessionHash')).toBeNull()
    expect(hasLiveSession()).toBe(false)

    const returned = open({ returnLockscreen: true })
    returned.watchLateRefusals()()
    expect(returned.prompt).toBe('login.inputNewPin')
    for (const pin of ['5927', '5927']) typePin(returned, pin)
    expect(sent.at(-1)!.form).toMatchObject({ password: '7391', newPassword: '5927' })
  })

  it('warns a carer who keeps working until the clock is right: doses would get wrong times', async () => {
    // Other test files leave theirs, and only five show at a time.
    notifications.clean()
    const told = () => notificationsStore.getState().notifications.map(({ message }) => message)
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(refused({ 2000: 'Device clock not in sync,1,5' }))
    expect(told()).toContain(t('login.clock not in sync'))
    expect(hasLiveSession()).toBe(true)
    typePin(open({ returnLockscreen: true }), '7391')
    await answer(accepted())
    expect(told()).not.toContain(t('login.clock not in sync'))
  })

  it("covers the earlier user's records until the app has switched to the next user", async () => {
    const onClose = vi.fn<() => void>()
    // Ben has already signed in in another tab.
    createOfflineLogin('ben', '5555')
    const numpad = open({ returnLockscreen: true, onClose })
    numpad.refreshData('ben')
    typePin(numpad, '5555')
    await answer(accepted({ id: 8, username: 'ben' }))
    expect([heard, onClose.mock.calls.length]).toEqual([['login'], 0])
    vent.fire('login', { userChanged: true })
    expect([heard, onClose.mock.calls.length]).toEqual([['login', 'login:onlineRestored'], 1])
  })
})

it('stores the PIN under the name in the user record, whatever name was typed', async () => {
  const numpad = open()
  numpad.refreshData('ann@care.test')
  typePin(numpad, '7391')
  await answer(accepted())
  const hash = localStorage.getItem('sessionHash')
  createOfflineLogin('ann', '7391')
  expect(localStorage.getItem('sessionHash')).toBe(hash)
})

it("keeps an iPhone's earlier sign-in until the next one succeeds", async () => {
  await signedIn()
  vi.stubGlobal('navigator', { userAgent: 'iPhone' })
  typePin(open({ returnLockscreen: true }), '7391')
  expect(localStorage.getItem('jwtToken')).toBe('J')
  // The answer sets the cookie of the new sign-in.
  vi.stubGlobal('document', { cookie: 'headertoken=new' })
  await answer(accepted())
  const { pathname, headers } = sent.at(-1)!
  expect([pathname, headers]).toEqual([
    '/logout',
    expect.objectContaining({ headertoken: 'T', logintoken: 'L', Authorization: 'Bearer J' }),
  ])
  expect(stored('jwtToken', 'logintoken')).toEqual({ jwtToken: 'J', logintoken: 'L' })
})

const stored = (...keys: string[]) => Object.fromEntries(keys.map((key) => [key, localStorage.getItem(key)]))
