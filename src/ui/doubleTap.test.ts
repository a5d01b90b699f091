import { expect, test, vi } from 'vitest'

test("the second tap of a double tap doesn't reach the screen that the first one opened", async () => {
  let hear = (_event: object) => {}
  vi.stubGlobal('addEventListener', (_name: string, listener: typeof hear) => (hear = listener))
  vi.resetModules()
  const { keepDoubleTap } = await import('./doubleTap')
  /** Whether a click at that time counts. */
  const counts = (timeStamp: number, click = { detail: 1, pointerType: 'touch' }) => {
    const stopPropagation = vi.fn<() => void>()
    hear({ timeStamp, ...click, stopPropagation, preventDefault: () => undefined })
    return stopPropagation.mock.calls.length === 0
  }
  expect(counts(1000)).toBe(true)
  keepDoubleTap()
  const byMouse = [2, 1].map((detail) => counts(1100, { detail, pointerType: 'mouse' }))
  expect(byMouse).toEqual([false, true])
  expect([counts(1150), counts(1499), counts(1500)]).toEqual([false, false, true])
  keepDoubleTap()
  const byKeyboard = [0, 1].map((detail) => counts(1600, { detail, pointerType: '' }))
  expect(byKeyboard).toEqual([true, true])
  // The first tap on a screen that opens by itself, long after the last tap, counts.
  keepDoubleTap()
  expect(counts(2100)).toBe(true)
  vi.unstubAllGlobals()
})

test.each([
  ['a second click of the mouse', true, { detail: 2 }],
  ['a second tap on an iPhone', true, {}],
  ['a tap a while later', false, { timeStamp: 1400 }],
  ['a tap elsewhere', false, { clientY: 500 }],
  ['Enter after a tap', false, { detail: 0 }],
])('%s is the second half of a double tap: %s', async (_name, isSecond, click) => {
  const { isSecondTap } = await import('./doubleTap')
  const first = { detail: 1, timeStamp: 1000, clientX: 200, clientY: 400 }
  const next = { ...first, timeStamp: 1200, clientY: 410, ...click }
  expect(isSecondTap(next as MouseEvent, first as MouseEvent)).toBe(isSecond)
})
