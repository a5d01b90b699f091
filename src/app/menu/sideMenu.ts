import { observable, runInAction } from 'mobx'
import { keepDoubleTap } from '../../ui/doubleTap'

/** The open menu has its own entry in the browser's history, so that the back button closes it and not the screen. */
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

/** Closes the menu. Resolves when the browser is back at the screen's entry, from where the app can go elsewhere. */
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

/** Opens and closes the menu with the browser's back and forward buttons. Returns a function that stops this. */
export function followHistory() {
  const follow = () => setOpen(isAtMenu())
  window.addEventListener('popstate', follow)
  return () => window.removeEventListener('popstate', follow)
}
