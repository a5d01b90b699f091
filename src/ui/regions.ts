import { observable, runInAction } from 'mobx'
import type { ReactNode } from 'react'
import { vent } from '../common/events'
import { keepDoubleTap } from './doubleTap'

interface OpenModal {
  name: string
  view: ReactNode
  onHidden?: () => void
}

interface Regions {
  /** The current screen. */
  content: ReactNode
  /** A sign-in on top of everything: the phone's lock screen, or what covers an office page after its session. */
  login: ReactNode
  /** Dialogs that no screen renders itself, in the order in which they were opened. */
  modals: readonly OpenModal[]
  /** Whether the main area takes up the whole width of the window. */
  fullWidth: boolean
  /** Whether a screen is loading: the office's bar then shows a spinner. */
  isLoading: boolean
}

/** The parts of the page that screens are put into. The shell renders them. */
export const regions = observable<Regions>(
  { content: null, login: null, modals: [], fullWidth: false, isLoading: false },
  {},
  { deep: false },
)

/**
 * Shows a screen in the content region, scrolled to the top. Dialogs that were open when the screen was requested
 * close. A dialog that the user has opened since then, from the bar above, stays open.
 */
export function setContent(content: ReactNode, { fullWidth = false, earlier = regions.modals } = {}) {
  hideModals((modal) => earlier.includes(modal))
  // Behind the lock screen nothing changes under the finger, and a tap on OK must not be dropped as a second tap.
  if (!regions.login) keepDoubleTap()
  globalThis.scrollTo?.({ top: 0 })
  runInAction(() => {
    regions.content = content
    regions.fullWidth = fullWidth
    regions.isLoading = false
  })
}

function hideModals(areHidden: (modal: OpenModal) => boolean) {
  const hidden = regions.modals.filter(areHidden)
  if (!hidden.length) return
  runInAction(() => (regions.modals = regions.modals.filter((modal) => !hidden.includes(modal))))
  for (const { onHidden } of hidden) onHidden?.()
}

/**
 * Opens a dialog from code that renders nothing itself, or one that must outlive the component that opened it.
 * Components render their own: `{isEditing && <Dialog ... />}`. The dialog replaces one with the same name.
 * The returned function closes only this one: another may have its name by the time a late answer comes.
 */
export function showModal(view: ReactNode, name: string, onHidden?: () => void) {
  hideModal(name)
  const shown = { name, view, onHidden }
  runInAction(() => (regions.modals = [...regions.modals, shown]))
  return () => hideModals((modal) => modal === shown)
}

export const hideModal = (name: string) => hideModals((modal) => modal.name === name)
/** @public */
export const hideAllModals = () => hideModals(() => true)

vent.on('logout', hideAllModals)
