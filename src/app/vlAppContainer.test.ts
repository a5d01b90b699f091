import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { t } from '../common/texts'
import { makePage } from './page.fixture'
import type { LoadApp } from './vlAppContainer'

vi.mock('../offline/theCache', () => ({}))

const manager = { id: 3, username: 'manager', firstnames: 'Anna' }
let isForeign = false

/** Starts the app on a page, as a reload does. */
async function start(fragment = '', loadApp: LoadApp = () => import('./vlApp')) {
  vi.resetModules()
  const page = makePage(fragment)
  const requests = vi.fn<(url: string, call: RequestInit) => Promise<Response>>(() =>
    Promise.resolve(new Response('{}')),
  )
  vi.stubGlobal('fetch', requests)
  const [{ vlAppContainer }, { vl }, events, { leaveQuestion }, { screens }] = await Promise.all([
    import('./vlAppContainer'),
    import('../common/vl'),
    import('../common/events'),
    import('../common/navigation/leaving'),
    import('./screens'),
    // The page loads this ahead too. Otherwise a sign-in would take longer than `settle` waits.
    import('./vlApp'),
  ])
  const opened: string[] = []
  for (const name of ['signIn', 'home', 'people', 'day', 'visitProcess'] as const)
    screens[name] = () => {
      opened.push(name)
      return Promise.resolve({ default: () => null })
    }
  const messages: unknown[] = []
  events.vent.on('login', (change?: object) => messages.push(change))
  events.reqres.setHandler('cache:isForeign', () => Promise.resolve(isForeign))
  await vlAppContainer.start(loadApp)
  const settle = () => new Promise((resolve) => setTimeout(resolve, 5))
  await settle()
  return { ...page, ...events, vl, leaveQuestion, opened, messages, requests, settle }
}

function store(user: object, userRole = 'ROLE_MANAGER') {
  const values = {
    user: JSON.stringify(user),
    userRole,
    settings: '{"id":1,"country":"FI"}',
    token: 'secret',
  }
  for (const [name, value] of Object.entries(values)) localStorage.setItem(name, value)
}

beforeEach(() => {
  isForeign = false
})
afterEach(() => {
  vi.unstubAllGlobals()
})

test('a sign-out ends the session at the back end and leaves nothing of it on the device', async () => {
  store(manager)
  localStorage.setItem('logintoken', 'lasting')
  const app = await start('people')
  expect(app.opened).toEqual(['people'])
  const { user } = app.vl

  app.pageEvents.fire('logout')
  await app.settle()
  const [url, call] = app.requests.mock.calls.at(-1)!
  expect(url).toMatch(/\/logout$/)
  expect(call.headers).toMatchObject({ headertoken: 'secret', logintoken: 'lasting' })
  for (const key of ['user', 'userRole', 'settings', 'token', 'logintoken'])
    expect(localStorage.getItem(key)).toBeNull()
  expect(localStorage.getItem('sessionState')).toBe('LOGGED_OUT')
  expect(app.vl.user).toBe(user)
  expect([user.id, app.vl.userRole, app.vl.clientCollection, app.vl.isInLoginPage]).toEqual([
    null,
    null,
    null,
    true,
  ])
  expect(app.opened.at(-1)).toBe('signIn')

  // The next sign-in opens the same address again.
  store(manager)
  app.pageEvents.fire('login')
  await app.settle()
  expect(app.opened.at(-1)).toBe('people')
})

test('a refused session reloads the page once, and never while nobody is signed in', async () => {
  store(manager)
  const app = await start()
  app.pageEvents.fire('logout', { reload: true })
  app.pageEvents.fire('logout', { reload: true })
  await app.settle()
  expect(app.location.reload).toHaveBeenCalledOnce()
  app.pageEvents.fire('logout', { reload: true })
  await app.settle()
  expect(app.location.reload).toHaveBeenCalledOnce()
})

test('the app asks about unsaved changes before a sign-out', async () => {
  store(manager)
  const app = await start('people')
  app.vl.canBeDirtied = app.vl.user
  app.vl.user.markDirty()
  app.pageEvents.fire('logout')
  app.leaveQuestion.answer!(false)
  await app.settle()
  expect([app.vl.user.id, localStorage.getItem('token')]).toEqual([3, 'secret'])
  app.pageEvents.fire('logout')
  app.leaveQuestion.answer!(true)
  await app.settle()
  expect([app.vl.user.id, app.vl.dirty]).toEqual([null, null])
})

test.each([
  [true, manager],
  [false, { id: 4, username: 'admin' }],
])('unsaved changes of an expired session wait for the same user only: %s', async (isSameUser, next) => {
  store(manager)
  const app = await start('people')
  const { regions } = await import('../ui/regions')
  const { storage } = await import('../common/storage')
  storage.writeDraft('note', 'The lock sticks')
  app.vl.canBeDirtied = app.vl.user
  app.vl.user.markDirty()
  localStorage.setItem('sessionState', 'LOGGED_OUT')
  app.pageEvents.fire('logout')
  app.pageEvents.fire('logout', { reload: true })
  await app.settle()
  expect([regions.login !== null, app.leaveQuestion.answer, app.vl.user.id]).toEqual([true, null, 3])
  for (const key of ['user', 'token']) expect(localStorage.getItem(key)).toBeNull()

  store(next)
  app.pageEvents.fire('login')
  await app.settle()
  expect(app.opened.filter((screen) => screen !== 'signIn')).toEqual(['people'])
  expect(app.location.reload).toHaveBeenCalledTimes(isSameUser ? 0 : 1)
  const isKept = [regions.login === null, app.vl.dirty !== null, storage.read('note') !== undefined]
  expect(isKept).toEqual([isSameUser, isSameUser, isSameUser])
})

test.each([
  [true, { userChanged: true }, 'day', ''],
  [false, undefined, 'visitProcess', 'visit/5'],
])('a carer signs in after somebody else: %s', async (foreign, message, screen, fragment) => {
  isForeign = foreign
  const app = await start('visit/5')
  store({ id: 21, username: 'carer1' }, 'ROLE_CARER')
  app.pageEvents.fire('login')
  await app.settle()
  expect(app.messages).toEqual([message])
  expect(app.opened).toEqual(['signIn', screen])
  expect(app.location.href).toBe(`https://app.example/#${fragment}`)
  expect(localStorage.getItem('sessionState')).toBe('LOGGED_IN')
})

test.each([
  ['reloads the page if there is network', true],
  ['says so if there is none', false],
])('a sign-in whose code could not be loaded %s', async (_, isOnline) => {
  const app = await start('', () => {
    const payload = new TypeError('No code')
    window.dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload }))
    return Promise.reject(payload)
  })
  const { followMissingCode } = await import('./missingCode')
  const { notifications, notificationsStore } = await import('@mantine/notifications')
  // Other test files leave theirs.
  notifications.clean()
  followMissingCode()
  window.dispatchEvent(new Event('click'))
  if (!isOnline) app.requests.mockRejectedValue(new TypeError('Failed to fetch'))
  store(manager)
  app.pageEvents.fire('login')
  await app.settle()
  expect({
    reloads: app.location.reload.mock.calls.length,
    isSignedIn: localStorage.getItem('user') !== null,
    toasts: notificationsStore.getState().notifications.map(({ message }) => message),
  }).toEqual(
    isOnline
      ? { reloads: 1, isSignedIn: true, toasts: [] }
      : { reloads: 0, isSignedIn: false, toasts: [t('login.login failed')] },
  )
})

test('a sign-in loads the code again if an attempt that began before it fails', async () => {
  const load = vi.fn<LoadApp>(() => import('./vlApp')).mockRejectedValueOnce(new TypeError('No code'))
  const app = await start('', load)
  store(manager)
  app.pageEvents.fire('login')
  await app.settle()
  expect(app.opened).toEqual(['signIn', 'home'])
})

test('a sign-in that a reload has interrupted is completed on the new page', async () => {
  isForeign = true
  store({ id: 21, username: 'carer1' }, 'ROLE_CARER')
  localStorage.setItem('sessionState', 'LOGGED_OUT')
  const { messages, opened } = await start('visit/5')
  expect(messages).toEqual([{ userChanged: true }])
  expect(opened.at(-1)).toBe('day')
  expect(localStorage.getItem('sessionState')).toBe('LOGGED_IN')
})

test('a late answer does not end the next session, which another tab has started', async () => {
  store(manager)
  const app = await start('people')
  app.vl.canBeDirtied = app.vl.user
  app.vl.user.markDirty()
  app.pageEvents.fire('logout')
  localStorage.setItem('sessionMark', 'next')
  app.leaveQuestion.answer!(true)
  await app.settle()
  expect(localStorage.getItem('token')).toBe('secret')
  expect(app.location.reload).toHaveBeenCalledOnce()
})

test.each(['people/clients/5/calendar?weeks=2', 'nowhere'])(
  '"%s" opens the sign-in if nobody is signed in',
  async (address) => {
    expect((await start(address)).opened).toEqual(['signIn'])
  },
)

test('the address of a part that is switched off keeps the open screen, or leads home if there is none', async () => {
  store(manager)
  const app = await start('messages')
  expect(app.opened).toEqual(['home'])
  await app.vl.router!.navigate('people', { trigger: true })
  await app.settle()
  await app.vl.router!.navigate('messages', { trigger: true })
  await app.settle()
  expect(app.opened).toEqual(['home', 'people'])
})

test('the next user on the lock screen gets nothing that was loaded for the previous one', async () => {
  store({ id: 21, username: 'carer1' }, 'ROLE_CARER')
  const app = await start()
  const forget = vi.fn<() => void>()
  app.vent.on('logout', forget)
  const { clientCollection } = app.vl
  const { regions } = await import('../ui/regions')
  let uncovered = regions.content
  expect(uncovered).not.toBeNull()
  // The lock screen closes with this event, before the next user's screen has loaded.
  app.vent.on('login', () => (uncovered = regions.content))
  store({ id: 22, username: 'carer2' }, 'ROLE_CARER')
  app.pageEvents.fire('login')
  await app.settle()
  expect(app.vl.clientCollection).not.toBe(clientCollection)
  expect(uncovered).toBeNull()
  expect(forget).toHaveBeenCalledOnce()
})

test('unlocking the phone leaves the own fields open that the carer is filling in', async () => {
  store({ id: 21, username: 'carer1' }, 'ROLE_CARER')
  const app = await start('profile')
  app.pageEvents.fire('login:offlineLogin')
  await app.settle()
  expect(app.addresses).toEqual(['https://app.example/#profile'])
})

test('a refused address leads home and is removed from the history', async () => {
  store(manager)
  const app = await start('profile')
  expect(app.opened).toEqual(['home'])
  expect(app.addresses).toEqual(['https://app.example/#'])
})

test('going to the open address changes nothing; leaving it drops the guard of the screen', async () => {
  store(manager)
  const app = await start('people')
  const { router, user } = app.vl
  app.vl.canBeDirtied = user
  await router!.navigate('#people', { trigger: true })
  expect([app.vl.canBeDirtied, app.opened]).toEqual([user, ['people']])
  await router!.navigate('', { trigger: true })
  await app.settle()
  expect([app.vl.canBeDirtied, app.opened]).toEqual([null, ['people', 'home']])
})

test('of two requested screens the later one shows, whichever loads first', async () => {
  store(manager)
  const app = await start()
  const { screens } = await import('./screens')
  const { regions, setContent } = await import('../ui/regions')
  setContent('a board', { fullWidth: true })
  let arrive = (_screen: { default: () => null }) => undefined as void
  screens.people = () => new Promise((resolve) => (arrive = resolve))
  await app.vl.router!.navigate('people', { trigger: true })
  // Until then the board stays as it is.
  expect([regions.isLoading, regions.fullWidth]).toEqual([true, true])
  await app.vl.router!.navigate('', { trigger: true })
  await app.settle()
  const shown = regions.content
  arrive({ default: () => null })
  await app.settle()
  expect([regions.content, regions.isLoading]).toEqual([shown, false])
})

test('pressing a menu entry again loads a screen that could not be loaded before', async () => {
  store(manager)
  const app = await start()
  const { screens } = await import('./screens')
  const load = screens.people!
  screens.people = () => Promise.reject(new Error('Failed to fetch dynamically imported module'))
  await app.vl.router!.navigate('#people', { trigger: true })
  await app.settle()
  screens.people = load
  for (let press = 0; press < 2; press++) {
    await app.vl.router!.navigate('#people', { trigger: true })
    await app.settle()
  }
  expect(app.opened).toEqual(['home', 'people'])
})
