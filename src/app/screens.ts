import type { ComponentType } from 'react'
import type { ScreenName, ScreenProps } from '../common/screenProps'

export type Screens = { [N in ScreenName]?: () => Promise<{ default: ComponentType<ScreenProps[N]> }> }

/**
 * The screens of this page by their names in the route table. Each is loaded when it is first opened. The page fills
 * this in at the start, so that the phone doesn't include office screens.
 */
export const screens: Screens = {}
