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
  /** The present screen. */
  content: ReactNode
  /** A sign-in over everything else: the phone's lock screen, or what covers an office page whose session has ended. */
  login: ReactNode
  /** Dialogs that no screen draws itself, in the order in which they were opened. */
  modals: readonly OpenModal[]
  /** The main area takes the whole width of the window. */
  fullWidth: boolean
  /** A screen is on its way: the office's bar shows a spinner. */
  isLoading: boolean
}

/** The places of the page into which screens are put. The shell draws them. */
export const regions = observable<Regions>(
  { content: null, login: null, modals: [], fullWidth: false, isLoading: false },
  {},
  { deep: false },
)

/**
 * Shows a screen in the content region, from its top. Dialogs of the screen before it close: those that were open when this one was
 * asked for. What somebody has begun since, from the bar above, goes on.
 */
export function setContent(content: ReactNode, { fullWidth = false, earlier = regions.modals } = {}) {
  hideModals((modal) => earlier.includes(modal))
  // Behind the lock screen nothing comes under the finger: its OK must not be taken for a second tap.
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
 * Opens a dialog from code that draws nothing itself, or one that must outlive what opened it. A component draws its
 * own: `{isEditing && <Dialog ... />}`. A dialog of the same name is replaced.
 */
export function showModal(view: ReactNode, name: string, onHidden?: () => void) {
  hideModal(name)
  runInAction(() => (regions.modals = [...regions.modals, { name, view, onHidden }]))
}

export const hideModal = (name: string) => hideModals((modal) => modal.name === name)
/** @public */
export const hideAllModals = () => hideModals(() => true)

vent.on('logout', hideAllModals)
