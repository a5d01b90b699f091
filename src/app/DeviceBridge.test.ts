import { runInAction } from 'mobx'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makePage } from './page.fixture'
import { pageEvents, vent } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import { vl } from '../common/vl'
import { User } from '../model/user/User'
import { regions } from '../ui/regions'
import { DeviceBridge, maxInactivityBeforeLock } from './DeviceBridge'

const heard: string[] = []
let page: ReturnType<typeof makePage>

const raise = (event: string) => page.document.dispatchEvent(new Event(event))
function leaveFor(ms: number) {
  raise('pause')
  vi.advanceTimersByTime(ms)
  heard.length = 0
  raise('resume')
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 12, 10) })
  page = makePage()
  Object.assign(vl, { user: new User({ id: 21, username: 'carer1' }), phoneApp: true })
  for (const event of ['lockScreenActive', 'lockScreenRequestRejected'] as const)
    vent.on(`login:${event}`, () => heard.push(event))
  vent.on('global:focus', () => heard.push('focus'))
  hashHistory.started = true
  new DeviceBridge().start()
})
afterEach(() => {
  pageEvents.fire('logout:complete')
  vent.clear()
  pageEvents.clear()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  [9_000, 'lockScreenRequestRejected'],
  [10_000, 'lockScreenRequestRejected'],
  [11_000, 'lockScreenActive'],
])('after %i ms away: %s', (ms, event) => {
  leaveFor(ms)
  expect(heard).toEqual([event, 'focus'])
  expect(regions.login !== null).toBe(event === 'lockScreenActive')
})

test('a restart does not open a locked phone, nor does another one before the page has started', () => {
  leaveFor(60_000)
  raise('pause')
  runInAction(() => (regions.login = null))
  hashHistory.started = false
  raise('pause')
  vent.fire('login:requestLockScreen')
  expect(regions.login).not.toBeNull()
})

test('the camera holds off both lock requests when the user returns', () => {
  vent.fire('login:overrideLockScreen')
  leaveFor(60_000)
  raise('active')
  expect(regions.login).toBeNull()
  raise('resume')
  expect(regions.login).not.toBeNull()
})

test('a clock that was set back does not keep the phone open', () => {
  raise('pause')
  vi.setSystemTime(new Date(2026, 2, 11, 10))
  raise('resume')
  expect(regions.login).not.toBeNull()
})

test('a reloaded page that nobody touches locks too', () => {
  vi.advanceTimersByTime(maxInactivityBeforeLock)
  expect(regions.login).not.toBeNull()
})

test('the phone locks fifteen minutes after the last touch', () => {
  raise('touchstart')
  vi.advanceTimersByTime(maxInactivityBeforeLock - 60_000)
  raise('touchstart')
  vi.advanceTimersByTime(maxInactivityBeforeLock - 1)
  expect(regions.login).toBeNull()
  vi.advanceTimersByTime(1)
  expect(regions.login).not.toBeNull()
})

test('without a user there is nothing to lock, but a refused session still asks for the PIN', () => {
  vl.user.clear()
  leaveFor(60_000)
  expect(heard).toEqual(['lockScreenRequestRejected', 'focus'])
  vent.fire('login:requestOnlineLogin')
  expect(regions.login).not.toBeNull()
})

test('the back button goes back unless an open list or the lock screen blocks it', () => {
  vent.fire('blockBackButton', true)
  raise('backbutton')
  vent.fire('blockBackButton', false)
  expect(page.history.back).not.toHaveBeenCalled()
  raise('backbutton')
  expect(page.history.back).toHaveBeenCalledOnce()
  vent.fire('login:requestOnlineLogin')
  raise('backbutton')
  expect(page.history.back).toHaveBeenCalledOnce()
})
