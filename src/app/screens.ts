import type { ComponentType } from 'react'
import type { ScreenName, ScreenProps } from '../common/screenProps'

export type Screens = { [N in ScreenName]?: () => Promise<{ default: ComponentType<ScreenProps[N]> }> }

/**
 * The screens of this page by the names of the route table, each loaded when it is first opened. The page fills it at
 * the start, so that the phone carries no office screen.
 */
export const screens: Screens = {}
