import './phoneFlag'
import { vent } from '../common/events'
import { followPhoneLanguage } from '../common/texts'
import { vl } from '../common/vl'
import { whenDeviceReady } from '../platform/device'
import { deviceBridge } from './DeviceBridge'
import { loadError, setErrorStatus, setStatus } from './loader'
import { keepFiles } from './phoneFiles'
import { phoneScreens } from './phoneScreens'
import { startPage } from './startPage'
import './storageWarnings'

/** What the phone's shell may call on the page. */
const pageFunctions = {
  setStatus,
  setErrorStatus,
  loadError,
  clearStorage: () => localStorage.clear(),
  activateLockScreen: () => vent.fire('login:requestLockScreen'),
  openReports: () => void vl.router?.navigate('reports', { trigger: true }),
  openHome: () => void vl.router?.navigate('', { trigger: true }),
}

export async function startPhone() {
  Object.assign(window, pageFunctions)
  await whenDeviceReady()
  void followPhoneLanguage()
  deviceBridge.start()
  await startPage(phoneScreens)
  keepFiles()
  // What follows the sign-in loads while the PIN is being typed.
  if (vl.isInLoginPage) Promise.all([import('./vlApp'), phoneScreens.day?.()]).catch(() => undefined)
}
