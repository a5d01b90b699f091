import { phoneScreens } from './phoneScreens'
import type { Screens } from './screens'

export const officeScreens: Screens = {
  ...phoneScreens,
  contactHome: () => import('./ContactHome'),
  menu: () => import('./menu/Menu'),
  menuContact: () => import('./menu/MenuContact'),
  signIn: () => import('../screens/signin/Login'),
}
