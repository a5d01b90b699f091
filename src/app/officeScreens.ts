import { phoneScreens } from './phoneScreens'
import type { ScreenLoader } from './screens'

export const officeScreens: Record<string, ScreenLoader> = {
  ...phoneScreens,
  contactHome: () => import('./ContactHome'),
  menu: () => import('./menu/Menu'),
  menuContact: () => import('./menu/MenuContact'),
  signIn: () => import('../screens/signin/Login'),
}
