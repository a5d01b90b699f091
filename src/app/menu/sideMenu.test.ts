import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { closeMenu, followHistory, isMenuOpen, toggleMenu } from './sideMenu'

/** The entries of the browser's history. The last one is the current one. */
let entries: object[]
let stop: () => void

beforeEach(() => {
  entries = [{ page: 'home' }, { page: 'visit' }]
  const window = new EventTarget()
  vi.stubGlobal('window', window)
  vi.stubGlobal('history', {
    get state() {
      return entries.at(-1)
    },
    pushState: (state: object) => entries.push(state),
    back: () =>
      queueMicrotask(() => {
        entries.pop()
        window.dispatchEvent(new Event('popstate'))
      }),
  })
  stop = followHistory()
})
afterEach(() => {
  stop()
  vi.unstubAllGlobals()
})

test('the back button closes the open menu and keeps the screen', async () => {
  toggleMenu()
  expect(isMenuOpen()).toBe(true)
  history.back()
  await Promise.resolve()
  expect(isMenuOpen()).toBe(false)
  expect(entries).toEqual([{ page: 'home' }, { page: 'visit' }])
})

test('closing the menu twice keeps the screen, and the app continues from there', async () => {
  toggleMenu()
  toggleMenu()
  await closeMenu()
  expect(isMenuOpen()).toBe(false)
  expect(entries).toEqual([{ page: 'home' }, { page: 'visit' }])
})
