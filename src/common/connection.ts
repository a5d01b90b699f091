import { observable, runInAction } from 'mobx'
import { vent } from './events'

/** Whether the back end could be reached when the phone last asked for the day's visits. */
export const connection = observable({ isOffline: false })

const setOffline = (isOffline: boolean) => runInAction(() => (connection.isOffline = isOffline))
vent.on('network:offline', () => setOffline(true))
vent.on('network:success', () => setOffline(false))
