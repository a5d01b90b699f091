import * as signIn from '../screens/signin/Login'
import { loadAhead } from './loadAhead'
import type { Screens } from './screens'
import { startPage } from './startPage'
import type { LoadApp } from './vlAppContainer'

/** The screens that open before anybody has signed in. */
const signInScreens: Screens = {
  signIn: () => Promise.resolve(signIn),
  lostPassword: () => import('../screens/signin/LostPass'),
}

export async function startOffice(officeApp: LoadApp) {
  await startPage(signInScreens, officeApp)
  // Load what comes after the sign-in while the user types. If a session ended while the browser was closed, this also
  // secures and removes what it has left.
  if (!localStorage.getItem('user')) void loadAhead(officeApp)
}
