import * as signIn from '../screens/signin/Login'
import type { Screens } from './screens'
import { startPage } from './startPage'
import type { LoadApp } from './vlAppContainer'

/** The screens that open before anybody has signed in. */
const signInScreens: Screens = {
  signIn: () => Promise.resolve(signIn),
  lostPassword: () => import('../screens/signin/LostPass'),
}

export const startOffice = (officeApp: LoadApp) => startPage(signInScreens, officeApp)
