import { observable, runInAction } from 'mobx'
import { globalChannel } from '../../common/events'

/**
 * What the router has announced last on the global channel: the active menu item, and the key word of the carer's
 * title. A bar that is drawn later finds it here.
 */
export const activeMenu = observable({ item: '', label: undefined as string | undefined })

globalChannel.on('menu', (item: string, label?: string) =>
  runInAction(() => Object.assign(activeMenu, { item, label })),
)
