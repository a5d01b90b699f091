import '../platform/arrayMethods'
import { loadError, progress } from './loader'
import { goToPhone, isPhoneSession } from './phoneSession'

async function start() {
  progress(10)
  // This page has no lock screen.
  if (isPhoneSession()) return goToPhone()
  const { startOffice } = await import('./startOffice')
  progress(40)
  await startOffice(() => import('./officeApp'))
}

start().catch(loadError)
