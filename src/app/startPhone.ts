import './phoneFlag'
import { vent } from '../common/events'
import { followPhoneLanguage, t } from '../common/texts'
import { vl } from '../common/vl'
import { trackError } from '../platform/crashReports'
import { whenDeviceReady } from '../platform/device'
import * as signIn from '../screens/signin/MobileLogin'
import { showError, showWarning } from '../ui/toasts'
import { deviceBridge } from './DeviceBridge'
import { loadError, setErrorStatus, setStatus } from './loader'
import type { Screens } from './screens'
import { startPage } from './startPage'

vent.on('disk:error', () => showError(t('quota.error')))
vent.on('disk:warning', () => showWarning(t('quota.warning')))

/** The functions that the phone's shell may call on the page. */
const pageFunctions = {
  setStatus,
  setErrorStatus,
  loadError,
  clearStorage: () => localStorage.clear(),
  activateLockScreen: () => vent.fire('login:requestLockScreen'),
  openReports: () => void vl.router?.navigate('reports', { trigger: true }),
  openHome: () => void vl.router?.navigate('', { trigger: true }),
}

/** The screens that open before anybody has signed in. */
const signInScreens: Screens = {
  signIn: () => Promise.resolve(signIn),
  lostPassword: () => import('../screens/signin/LostPass'),
}

/** Stores the page's files on the device, and looks for a newer build. */
function keepFiles() {
  // There is no worker on a development server, or on a page from an insecure connection.
  const workers = import.meta.env.PROD ? (navigator as Partial<Navigator>).serviceWorker : undefined
  workers?.register('/phoneWorker.js', { scope: '/phone' }).catch(trackError)
}

export async function startPhone() {
  Object.assign(window, pageFunctions)
  await whenDeviceReady()
  void followPhoneLanguage()
  deviceBridge.start()
  await startPage(signInScreens, () => import('./phoneApp'))
  keepFiles()
}
