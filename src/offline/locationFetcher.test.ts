import { afterEach, expect, test, vi } from 'vitest'
import { TIME_MINUTE } from '../common/constants'

afterEach(() => vi.unstubAllGlobals())

test('follows the position from sign-in to the end of the session, and forgets it when its own time is too old', async () => {
  vi.resetModules()
  const { setPositionSource, SimulatedPositions } = await import('../platform/position')
  const { pageEvents } = await import('../common/events')
  const { TestClock } = await import('./device.fixture')
  const device = new SimulatedPositions()
  setPositionSource(device)
  const clock = new TestClock()
  const { locationFetcher } = await import('./locationFetcher')

  expect(locationFetcher.getLastKnownLocation()).toBeNull()
  device.moveTo(60.17, 24.94, clock.time - 14 * TIME_MINUTE)
  expect(locationFetcher.getLastKnownLocation()?.coords.latitude).toBe(60.17)
  await clock.pass(2 * TIME_MINUTE)
  expect(locationFetcher.getLastKnownLocation()).toBeNull()

  // The carer may still cancel the sign-out.
  pageEvents.fire('logout')
  expect(device.isWatched).toBe(true)
  pageEvents.fire('logout:complete')
  expect(device.isWatched).toBe(false)
  pageEvents.fire('login')
  device.moveTo(60.2, 24.9, clock.time)
  expect(locationFetcher.getLastKnownLocation()?.coords.latitude).toBe(60.2)
})
