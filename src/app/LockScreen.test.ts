import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => vi.unstubAllGlobals())

test("a double tap on the lock screen's OK doesn't reach the screen behind it", async () => {
  const page = new EventTarget()
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const { closeLockScreen, openLockScreen } = await import('./LockScreen')
  const { setContent } = await import('../ui/regions')
  /** Whether the tap counts. */
  function tap(timeStamp: number) {
    const event = new Event('click', { cancelable: true })
    Object.defineProperties(event, { timeStamp: { value: timeStamp }, detail: { value: 1 } })
    return page.dispatchEvent(event)
  }
  openLockScreen()
  expect(tap(1000)).toBe(true)
  setContent('The day, which has loaded behind the lock screen')
  expect(tap(1200)).toBe(true)
  closeLockScreen()
  expect([tap(1400), tap(1750)]).toEqual([false, true])
})
