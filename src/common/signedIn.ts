import { EUserRoleAdmin, EUserRoleContact, EUserRoleSuperAdmin } from './constants'
import { vl } from './vl'

interface SignedInUser {
  get(name: string): unknown
}

/** The signed-in user's record, which is empty if nobody is signed in. `src/app` adds it to `vl`. */
export const signedInUser = () => (vl as { user?: SignedInUser }).user

export const isLoggedIn = () => !!signedInUser()?.get('id')

/** Whether the last user to sign in in this browser isn't the one whom this page shows. */
export function isOthersSession() {
  const stored = localStorage.getItem('user')
  if (!stored) return false
  const id = stored === 'initialize' ? null : (JSON.parse(stored) as { id: number }).id
  return id !== (signedInUser()?.get('id') ?? null)
}

export const administrators = [EUserRoleAdmin, EUserRoleSuperAdmin]
/** Whether the user manages what the whole organisation shares: accounts, catalogues, templates. */
export const isAdministrator = () => administrators.includes(vl.userRole ?? '')

export const isUserRole = (role: string) => vl.userRole === role
export const userRoleContact = () => isUserRole(EUserRoleContact)
