import { startTimer } from './clock'
import { TIME_SECOND } from './constants'
import { vent } from './events'

/** The phone reports late that its own screen has closed. Until then the app would lock. */
const lockDelay = 2 * TIME_SECOND
let latest: object | null = null

/** Keeps the app from locking while a screen of the phone itself is open, such as its camera. */
export async function withoutLock<T>(open: () => Promise<T>): Promise<T> {
  const own = (latest = {})
  vent.fire('login:overrideLockScreen')
  try {
    return await open()
  } finally {
    // By then the next screen may be open.
    startTimer(() => own === latest && vent.fire('login:removeOverrideLockScreen'), lockDelay)
  }
}
