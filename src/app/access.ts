import { runInAction } from 'mobx'
import { hashHistory } from '../common/navigation/HashHistory'
import { ESessionStateLoggedOut } from '../common/session'
import { vl } from '../common/vl'
import { publicRouter } from './PublicRouter'

/** Whether somebody is signed in; otherwise the sign-in screen comes. */
export function checkLogin(allowInitializing = false): boolean {
  const { user, router } = vl
  const isSignedIn = (user.id ?? 0) > 0 || (allowInitializing && Boolean(user.initialize))
  const isNewcomer = !isSignedIn && Boolean(user.initialize && router)
  runInAction(() => (vl.isInLoginPage = !isSignedIn && !isNewcomer))
  if (isNewcomer) router!.home()
  if (!vl.isInLoginPage) return isSignedIn
  if (localStorage.getItem('sessionState') !== ESessionStateLoggedOut) {
    localStorage.setItem('sessionState', ESessionStateLoggedOut)
  }
  if (hashHistory.started) publicRouter.login()
  return false
}

/** Whether the present user may see a screen. Others are sent where they belong. */
export function checkAccess(allowedRoles?: string[], allowInitializing = false): boolean {
  if (!checkLogin(allowInitializing)) return false
  if (!allowedRoles || allowedRoles.includes(vl.userRole ?? '')) return true
  // In the place of the refused address, so that the way back doesn't lead there again.
  void vl.router?.navigate('#', { trigger: true, replace: true })
  return false
}
