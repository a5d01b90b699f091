import type { UserRole } from '../src/common/constants'

export type Role = UserRole

export const admin: Role[] = ['ROLE_ADMIN', 'ROLE_SUPERADMIN']
/** Only they can create each other's accounts or get into them: otherwise any administrator could become one. */
export const owners: Role[] = ['ROLE_SUPERADMIN', 'ROLE_SYSTEM_ADMIN']
export const planning: Role[] = ['ROLE_MANAGER', ...admin]
export const office: Role[] = [...planning, 'ROLE_CLIENT_COORDINATOR']
export const carer: Role[] = ['ROLE_CARER']
export const contact: Role[] = ['ROLE_CONTACT']
export const staff: Role[] = [...office, ...carer]
/** Everybody who is signed in. */
export const all = 'all'
/** No credentials needed. */
export const anybody = 'anybody'

export type Who = Role[] | typeof all | typeof anybody
