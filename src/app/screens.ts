import type { ComponentType } from 'react'

export type ScreenLoader = () => Promise<{ default: ComponentType<any> }>

/**
 * The screens of this page by the names of the route table, each loaded when it is first opened. The page fills it at
 * the start, so that the phone carries no office screen.
 */
export const screens: Record<string, ScreenLoader | undefined> = {}
