import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { TIME_MINUTE, TIME_SECOND } from '../common/constants'
import { pageEvents, vent } from '../common/events'
import { keepFresh } from './useRefresh'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('loads every few minutes, on focus and after a new sign-in, but not out of sight or when the screen is gone', () => {
  const load = vi.fn<() => void>()
  const stop = keepFresh(load)
  vi.advanceTimersByTime(7 * TIME_MINUTE)
  expect(load).toHaveBeenCalledTimes(2)
  vent.fire('global:focus')
  vent.fire('global:focus')
  expect(load).toHaveBeenCalledTimes(3)
  vi.advanceTimersByTime(20 * TIME_SECOND)
  vent.fire('global:focus')
  expect(load).toHaveBeenCalledTimes(4)
  pageEvents.fire('login')
  expect(load).toHaveBeenCalledTimes(5)
  vi.stubGlobal('document', { hidden: true })
  vi.advanceTimersByTime(7 * TIME_MINUTE)
  expect(load).toHaveBeenCalledTimes(5)
  vi.stubGlobal('document', { hidden: false })
  vent.fire('global:focus')
  expect(load).toHaveBeenCalledTimes(6)
  // The user is working in another window next to it.
  vent.fire('global:blur')
  vi.advanceTimersByTime(4 * TIME_MINUTE)
  expect(load).toHaveBeenCalledTimes(7)
  stop()
  vent.fire('global:focus')
  pageEvents.fire('login')
  vi.advanceTimersByTime(7 * TIME_MINUTE)
  expect(load).toHaveBeenCalledTimes(7)
})

it("loads when the network is back, so that an outdated dose doesn't look current", () => {
  const load = vi.fn<() => void>()
  const stop = keepFresh(load)
  vent.fire('network:offline')
  expect(load).not.toHaveBeenCalled()
  vent.fire('network:success')
  vent.fire('network:success')
  expect(load).toHaveBeenCalledOnce()
  stop()
})
