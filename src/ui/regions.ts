import { observable, runInAction } from 'mobx'
import type { ReactNode } from 'react'

interface Regions {
  /** The present screen. */
  content: ReactNode
  /** The phone's lock screen lies above everything else. */
  login: ReactNode
  /** The main area takes the whole width of the window. */
  fullWidth: boolean
  /** A screen is on its way: the office's bar shows a spinner. */
  isLoading: boolean
}

/** The places of the page into which screens are put. The shell draws them. */
export const regions = observable<Regions>(
  { content: null, login: null, fullWidth: false, isLoading: false },
  {},
  { deep: false },
)

/** Shows a screen in the content region. */
export function setContent(content: ReactNode, { fullWidth = false } = {}) {
  runInAction(() => {
    regions.content = content
    regions.fullWidth = fullWidth
    regions.isLoading = false
  })
}
