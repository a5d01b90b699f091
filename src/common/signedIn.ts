import { EUserRoleContact } from './constants'
import { vl } from './vl'

interface SignedInUser {
  get(name: string): unknown
}

/** The signed-in user's record. The app floor hangs it on `vl`; it is empty when nobody is signed in. */
export const signedInUser = () => (vl as { user?: SignedInUser }).user

export const isLoggedIn = () => !!signedInUser()?.get('id')
export const isUserRole = (role: string) => vl.userRole === role
export const userRoleContact = () => isUserRole(EUserRoleContact)
