import { runInAction } from 'mobx'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makePage } from './page.fixture'
import { setClock } from '../common/clock'
import { pageEvents } from '../common/events'
import { vl } from '../common/vl'
import { User } from '../model/user/User'
import { regions } from '../ui/regions'
import { coverPage } from './coveredPage'
import { SessionTimer } from './SessionTimer'

const fired: string[] = []
let time: number
let timer: SessionTimer

const endIn = (ms: number) => localStorage.setItem('token', btoa(`3/${time + ms}/x`))
const state = () => localStorage.getItem('sessionState')

beforeEach(() => {
  makePage()
  time = Date.UTC(2026, 2, 12)
  setClock({ now: () => time, setTimeout: () => 0, clearTimeout: () => undefined })
  fired.length = 0
  for (const event of ['login', 'logout'] as const) pageEvents.on(event, () => fired.push(event))
  Object.assign(vl, { user: new User({ id: 3 }), isInLoginPage: false, phoneApp: false })
  localStorage.setItem('sessionState', 'LOGGED_IN')
  localStorage.setItem('user', '{"id":3}')
  timer = new SessionTimer()
})
afterEach(() => {
  runInAction(() => (regions.login = null))
  pageEvents.clear()
  setClock()
  vi.unstubAllGlobals()
})

test.each([
  ['two minutes left', 120_000, 'LOGGED_IN'],
  ['a moment less', 119_999, 'SESSION_EXPIRING'],
  ['none left', 0, 'LOGGED_OUT'],
])('%s', (_name, left, next) => {
  endIn(left)
  timer.tick()
  expect([state(), fired]).toEqual([next, []])
})

test.each(['logintoken', 'sessionHash'])('a %s keeps the user signed in', (key) => {
  vl.phoneApp = true
  localStorage.setItem(key, 'x')
  endIn(-1000)
  timer.tick()
  timer.tick()
  expect([state(), fired]).toEqual(['LOGGED_IN', []])
})

test('warns, counts down, and signs out at the end', () => {
  endIn(91_500)
  timer.tick()
  expect(timer.warning.isOpen).toBe(false)
  time += 1000
  timer.tick()
  expect(timer.warning).toEqual({ isOpen: true, minutes: 1, seconds: 30 })
  time += 91_000
  timer.tick()
  expect([state(), timer.warning.isOpen, fired]).toEqual(['LOGGED_OUT', false, ['logout']])
})

test('a page in the background shows no warning, but signs out when the session ends', () => {
  const waits: number[] = []
  let wake = () => undefined as void
  const setTimeout = (run: () => void, ms: number) => {
    waits.push(ms)
    wake = run
  }
  setClock({ now: () => time, setTimeout, clearTimeout: () => undefined })
  endIn(60_000)
  timer.rest()
  for (const wait of [60_000, 1000]) {
    time += wait
    wake()
  }
  expect([waits, fired]).toEqual([[60_000, 1000, 1000], ['logout']])
})

test('a closed warning stays closed in all tabs until the session has been extended', () => {
  endIn(60_000)
  const other = new SessionTimer()
  for (const tab of [timer, timer, other]) tab.tick()
  timer.closeWarning()
  timer.tick()
  new SessionTimer().tick()
  expect([state(), timer.warning.isOpen]).toEqual(['SESSION_EXPIRING_ACKNOWLEDGED', false])
  endIn(1_800_000)
  other.tick()
  expect([state(), other.warning.isOpen]).toEqual(['LOGGED_IN', false])
})

test('follows the sign-out of another tab', () => {
  localStorage.setItem('sessionState', 'LOGGED_OUT')
  timer.tick()
  expect(fired).toEqual(['logout'])
})

test.each([
  [4, 'wait', []],
  [3, 'are back', ['login']],
])('after a sign-in of user %i in another tab, unsaved changes of user 3 %s', (id, _, events) => {
  coverPage()
  localStorage.setItem('user', JSON.stringify({ id }))
  timer.tick()
  expect(fired).toEqual(events)
  expect(location.reload).not.toHaveBeenCalled()
})

test('a new company code, which clears local storage, is no sign-in of another tab', () => {
  vl.isInLoginPage = true
  localStorage.clear()
  timer.tick()
  expect(fired).toEqual([])
})

test('leaves for the phone page once, however long that takes to load', () => {
  const replace = vi.fn<() => void>()
  Object.assign(location, { replace, hash: '' })
  localStorage.setItem('logintoken', 'x')
  vi.useFakeTimers()
  setClock()
  timer.start()
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  expect(replace).toHaveBeenCalledOnce()
})

test.each([
  ['has signed in', 'LOGGED_IN'],
  ['is signing in', 'LOGGED_OUT'],
])('covers and reloads the page when another user %s in this browser', (_name, present) => {
  endIn(1_800_000)
  localStorage.setItem('user', '{"id":4}')
  localStorage.setItem('sessionState', present)
  timer.tick()
  expect(fired).toEqual([])
  expect(regions.login).not.toBeNull()
  // A second reload would break off the first, and on a slow line none would ever end.
  timer.tick()
  expect(location.reload).toHaveBeenCalledOnce()
})
