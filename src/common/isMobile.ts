import { deviceInformation, userAgent } from '../platform/device'
import { vl } from './vl'

/** In the phone's shell the device says what it is; elsewhere the browser does. */
const isPlatform = (name: string, browser: RegExp) => () => {
  const platform = vl.phoneApp ? deviceInformation()?.platform : undefined
  return platform ? platform.startsWith(name) : browser.test(userAgent())
}

const platforms = {
  android: isPlatform('Android', /android/i),
  blackBerry: isPlatform('BlackBerry', /blackberry/i),
  /** An iPhone or iPad, where the session uses only a bearer token. */
  iOS: isPlatform('iOS', /iphone|ipad|ipod/i),
  windows: isPlatform('Win', /iemobile/i),
}

export const isMobile = { ...platforms, any: () => Object.values(platforms).some((isIt) => isIt()) }

export const isIOS = isMobile.iOS
/** @public */
export const isAndroid = isMobile.android

/** Android before 4.2. @public */
export function isOldAndroid() {
  const [, major, minor] = /Android (\d+)\.(\d+)\.\d+;/.exec(userAgent())?.map(Number) ?? []
  return major !== undefined && (major < 4 || (major === 4 && minor! < 2))
}

/** Whether the browser supports a DOM event ("touchstart"). @public */
export const isEventSupported = (name: string) => `on${name}` in globalThis
