import { phoneScreens } from './phoneScreens'
import type { ScreenLoader } from './screens'

export const officeScreens: Record<string, ScreenLoader> = {
  ...phoneScreens,
  contactHome: () => import('./ContactHome'),
  signIn: () => import('../screens/signin/Login'),
}
