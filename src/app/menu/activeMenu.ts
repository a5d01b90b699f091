import { observable, runInAction } from 'mobx'
import { globalChannel } from '../../common/events'

declare module '../../common/events' {
  interface MenuEvents {
    menu: [item: string, label?: string]
  }
}

/**
 * The active menu item and the key of the carer's title, as the router has last announced them. The title stays until
 * there is a new one. A bar that renders later finds them here.
 */
export const activeMenu = observable({ item: '', label: '' })

globalChannel.on('menu', (item: string, label = activeMenu.label) =>
  runInAction(() => Object.assign(activeMenu, { item, label })),
)
