import { expect, test, vi } from 'vitest'

test("the second tap of a double tap doesn't reach the screen that the first one opened", async () => {
  let hear = (_event: object) => {}
  vi.stubGlobal('addEventListener', (_name: string, listener: typeof hear) => (hear = listener))
  const { keepDoubleTap } = await import('./doubleTap')
  /** Whether a tap at that time counts. Clicks by keyboard have a `detail` of 0. */
  const counts = (timeStamp: number, detail = 1) => {
    const stopPropagation = vi.fn<() => void>()
    hear({ timeStamp, detail, stopPropagation, preventDefault: () => undefined })
    return stopPropagation.mock.calls.length === 0
  }
  expect(counts(1000)).toBe(true)
  keepDoubleTap()
  expect([counts(1150), counts(1300, 0), counts(1499), counts(1500)]).toEqual([false, true, false, true])
  // The first tap on a screen that opens by itself, long after the last tap, counts.
  keepDoubleTap()
  expect(counts(2100)).toBe(true)
  vi.unstubAllGlobals()
})
