import { observable, runInAction } from 'mobx'
import { globalChannel } from '../../common/events'

declare module '../../common/events' {
  interface MenuEvents {
    menu: [item: string, label?: string]
  }
}

/**
 * What the router has announced on the global channel: the active menu item, and the key word of the carer's title,
 * which stays until another one comes. A bar that is drawn later finds it here.
 */
export const activeMenu = observable({ item: '', label: '' })

globalChannel.on('menu', (item: string, label = activeMenu.label) =>
  runInAction(() => Object.assign(activeMenu, { item, label })),
)
