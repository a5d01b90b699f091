import { observable, runInAction } from 'mobx'
import { vent } from './events'
import { RequestError } from './http'

/** The connection to the back end, as of the phone's last request for the day's changes. */
export const connection = observable({ isOffline: globalThis.navigator?.onLine === false })

function setOffline(isOffline: boolean) {
  const isBack = connection.isOffline && !isOffline
  runInAction(() => (connection.isOffline = isOffline))
  if (isBack) vent.fire('network:back')
}
// A back end that refuses a request is reachable. "No connection" would make carers look for a better signal.
vent.on('network:offline', (reason?: unknown) =>
  setOffline(!(reason instanceof RequestError && reason.status > 0)),
)
vent.on('network:success', () => setOffline(false))
// The browser knows first when the network is lost. When it reports that it is back, a request may still fail.
for (const event of ['online', 'offline'])
  globalThis.addEventListener?.(event, () => setOffline(event === 'offline'))
