import { runInAction } from 'mobx'
import { followPhoneLanguage } from '../common/texts'
import { vl } from '../common/vl'

runInAction(() => (vl.phoneApp = true))

async function start() {
  void followPhoneLanguage()
  const [{ startPage }, { phoneScreens }, { deviceBridge }] = await Promise.all([
    import('./startPage'),
    import('./phoneScreens'),
    import('./DeviceBridge'),
  ])
  deviceBridge.start()
  await startPage(phoneScreens)
}

void start()
