import { deviceInformation, userAgent } from '../platform/device'
import { vl } from './vl'

/** True on an iPhone or iPad: there the session travels as a bearer token alone. */
export function isIOS() {
  const platform = vl.phoneApp ? deviceInformation()?.platform : undefined
  return platform ? platform.startsWith('iOS') : /iphone|ipad|ipod/i.test(userAgent())
}
