import { afterEach, expect, test, vi } from 'vitest'
import { isMobile, isOldAndroid } from './isMobile'
import { vl } from './vl'

afterEach(() => {
  vi.unstubAllGlobals()
  vl.phoneApp = false
})

test.each([
  ['Mozilla/5.0 (Windows NT 10.0) Chrome', undefined, []],
  ['Mozilla/5.0 (iPad; CPU OS 17_0)', undefined, ['iOS', 'any']],
  ['Mozilla/5.0 (Linux; Android 14)', undefined, ['android', 'any']],
  ['Mozilla/5.0 (Macintosh)', 'iOS', ['iOS', 'any']],
])('%s in a shell on %s', (userAgent, platform, names) => {
  vl.phoneApp = !!platform
  vi.stubGlobal('navigator', { userAgent })
  if (platform) vi.stubGlobal('window', { velmoraShell: { device: { platform } } })
  const checks = Object.entries(isMobile).filter(([, isIt]) => isIt())
  expect(checks.map(([name]) => name)).toEqual(names)
})

test.each([
  ['Android 4.1.2; en', true],
  ['Android 4.4.2; en', false],
  ['Android 12.1.0; en', false],
  ['Android 10; K', false],
])('%s is old: %s', (userAgent, isOld) => {
  vi.stubGlobal('navigator', { userAgent })
  expect(isOldAndroid()).toBe(isOld)
})
