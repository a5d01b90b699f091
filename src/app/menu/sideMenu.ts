import { observable, runInAction } from 'mobx'
import { keepDoubleTap } from '../../ui/doubleTap'

/**
 * The open menu is an entry of its own in the browser's history, so the back button closes it and the screen below
 * stays.
 */
const state = observable({ isOpen: false })
let closing = Promise.resolve()

const isAtMenu = () => Boolean((history.state as { isMenuOpen?: boolean } | null)?.isMenuOpen)
const setOpen = (isOpen: boolean) => {
  keepDoubleTap()
  runInAction(() => (state.isOpen = isOpen))
}

export const isMenuOpen = () => state.isOpen

function openMenu() {
  history.pushState({ ...history.state, isMenuOpen: true }, '')
  setOpen(true)
}

/** Settles when the browser is back at the entry of the screen, from where one can go on. */
export function closeMenu() {
  if (!state.isOpen) return closing
  setOpen(false)
  if (!isAtMenu()) return closing
  closing = new Promise((resolve) => window.addEventListener('popstate', () => resolve(), { once: true }))
  history.back()
  return closing
}

export function toggleMenu() {
  if (state.isOpen) void closeMenu()
  else openMenu()
}

/** Follows the back and forward buttons; the answer ends it. */
export function followHistory() {
  const follow = () => setOpen(isAtMenu())
  window.addEventListener('popstate', follow)
  return () => window.removeEventListener('popstate', follow)
}
