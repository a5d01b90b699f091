import { observable, runInAction } from 'mobx'
import { vent } from './events'
import { RequestError } from './http'

/** Whether the back end could be reached when the phone last asked it for news of the day. */
export const connection = observable({ isOffline: globalThis.navigator?.onLine === false })

const setOffline = (isOffline: boolean) => runInAction(() => (connection.isOffline = isOffline))
// A back end that refuses is there: who reads "No connection" would look for a better place in vain.
vent.on('network:offline', (reason?: unknown) =>
  setOffline(!(reason instanceof RequestError && reason.status > 0)),
)
vent.on('network:success', () => setOffline(false))
// The browser knows first that the device has lost its network; that it is back is only true until a request fails.
for (const event of ['online', 'offline'])
  globalThis.addEventListener?.(event, () => setOffline(event === 'offline'))
