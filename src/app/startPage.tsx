import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { AppFrame } from '../ui/AppFrame'
import { screens, type ScreenLoader } from './screens'
import { Shell } from './Shell'
import { vlAppContainer } from './vlAppContainer'

/** Puts the app in place of the loader and starts it with the screens of this page. */
export async function startPage(ownScreens: Record<string, ScreenLoader>) {
  Object.assign(screens, ownScreens)
  await vlAppContainer.start()
  createRoot(document.getElementById('shell')!).render(
    <StrictMode>
      <AppFrame>
        <Shell />
      </AppFrame>
    </StrictMode>,
  )
}
