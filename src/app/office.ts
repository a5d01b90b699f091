import '../platform/arrayMethods'
import { loadAhead } from './loadAhead'
import { loadError, progress } from './loader'
import { goToPhone, isPhoneSession } from './phoneSession'

async function start() {
  progress(10)
  // This page has no lock screen.
  if (isPhoneSession()) return goToPhone()
  const [{ startPage }, { officeScreens }] = await Promise.all([
    import('./startPage'),
    import('./officeScreens'),
  ])
  progress(40)
  await startPage(officeScreens, () => import('./vlApp'))
  // If a session ended while the browser was closed, this secures and removes what it has left.
  if (!localStorage.getItem('user')) void loadAhead(() => import('../offline/theCache'))
}

start().catch(loadError)
