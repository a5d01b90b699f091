import { runInAction } from 'mobx'
import { createElement } from 'react'
import { t } from '../common/texts'
import { trackError } from '../platform/crashReports'
import { regions, setContent } from '../ui/regions'
import { showError } from '../ui/toasts'
import { ScreenBoundary } from './ScreenBoundary'
import { screens } from './screens'
import { UnavailableScreen } from './UnavailableScreen'

let latest = {}
let shown = 0

/** Announces a screen: those asked for before are no longer wanted. The answer tells whether this one still is. */
export function askForScreen() {
  const request = (latest = {})
  return () => request === latest
}

/** Loads a screen and shows it, unless another one has been asked for meanwhile. */
export async function openScreen(name: string, options: Record<string, unknown> = {}, fullWidth = false) {
  const isWanted = askForScreen()
  try {
    const Screen = (await screens[name]?.())?.default ?? UnavailableScreen
    if (!isWanted()) return
    // A new key: the same screen with another record starts afresh.
    const screen = createElement(Screen, options)
    setContent(createElement(ScreenBoundary, { key: ++shown }, screen), { fullWidth })
  } catch (error) {
    trackError(error)
    if (isWanted()) showLoadFailure()
  }
}

/** What is there stays; nothing goes on turning. */
export function showLoadFailure() {
  runInAction(() => (regions.isLoading = false))
  showError(t('general.errors.error loading content'))
}
