import { runInAction } from 'mobx'
import { hashHistory } from '../common/navigation/HashHistory'
import { ESessionStateLoggedOut } from '../common/session'
import { vl } from '../common/vl'
import { publicRouter } from './PublicRouter'

/** Whether a user is signed in. If not, the sign-in screen opens, or for a new account the form for its user. */
export function checkLogin(allowInitializing = false): boolean {
  const { user, router } = vl
  const isSignedIn = (user.id ?? 0) > 0 || (allowInitializing && Boolean(user.initialize))
  const isNewcomer = !isSignedIn && Boolean(user.initialize && router)
  runInAction(() => (vl.isInLoginPage = !isSignedIn && !isNewcomer))
  if (isSignedIn) return true
  if (isNewcomer) router!.home()
  else {
    localStorage.setItem('sessionState', ESessionStateLoggedOut)
    if (hashHistory.started) publicRouter.login()
  }
  return false
}

/** Whether the user may see a screen. If not, the sign-in or their home screen opens instead. */
export function checkAccess(allowedRoles?: string[], allowInitializing = false): boolean {
  if (!checkLogin(allowInitializing)) return false
  if (!allowedRoles || allowedRoles.includes(vl.userRole ?? '')) return true
  // Replace the refused address, so that the back button doesn't lead there again.
  void vl.router?.navigate('#', { trigger: true, replace: true })
  return false
}
