import '../common/storage'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { uiVersion } from '../common/version'
import { vl } from '../common/vl'
import { getUserAndCustomer } from '../common/vlTrace'
import { connectServices } from '../platform/services'
import { AppFrame } from '../ui/AppFrame'
import { loadAhead } from './loadAhead'
import { progress } from './loader'
import { followMissingCode } from './missingCode'
import { screens, type Screens } from './screens'
import { Shell } from './Shell'
import { listenToPage } from './shellEvents'
import { vlAppContainer, type LoadApp } from './vlAppContainer'

/** Starts the app with the screens of this page, and replaces the loader. */
export async function startPage(ownScreens: Screens, loadApp: LoadApp) {
  connectServices(uiVersion, vl.phoneApp, getUserAndCustomer)
  followMissingCode()
  Object.assign(screens, ownScreens)
  // Screens set their own scroll position. The browser would scroll before they are rendered.
  history.scrollRestoration = 'manual'
  await vlAppContainer.start(loadApp)
  listenToPage()
  progress(20)
  createRoot(document.getElementById('shell')!).render(
    <StrictMode>
      <AppFrame>
        <Shell />
      </AppFrame>
    </StrictMode>,
  )
  // Load what comes after the sign-in while the user types. If a session ended while the browser was closed, this also
  // secures and removes what it has left.
  if (vl.isInLoginPage) void loadAhead(loadApp)
}
