import {
  EUserRoleAdmin,
  EUserRoleClientCoordinator,
  EUserRoleEnquiryAdmin,
  EUserRoleManager,
  EUserRoleSuperAdmin,
} from '../../common/constants'
import type { TextKey } from '../../common/texts'
import { Admin, ClientCoordinator, EnquiryAdmin, Manager, SuperAdmin } from './officeUsers'
import type { User } from './User'
import type { AccountRole, UserRecord } from './UserRecord'

interface OfficeAccount {
  /** The role as a session names it. */
  userRole: string
  Record: new (values?: Partial<UserRecord>) => User
  /** The first part of the path of their pictures. */
  pictures: string
  /** What adding one is called. */
  add: TextKey
}

/** The kinds of accounts in the office, by the role that records and addresses name. */
export const officeAccounts = {
  manager: { userRole: EUserRoleManager, Record: Manager, pictures: 'managers', add: 'nav.addUser' },
  clientcoordinator: {
    userRole: EUserRoleClientCoordinator,
    Record: ClientCoordinator,
    pictures: 'clientcoordinators',
    add: 'nav.addClientCoordinator',
  },
  enquiryAdmin: {
    userRole: EUserRoleEnquiryAdmin,
    Record: EnquiryAdmin,
    pictures: 'enquiryAdmins',
    add: 'nav.addEnquiryAdmin',
  },
  admin: { userRole: EUserRoleAdmin, Record: Admin, pictures: 'admins', add: 'nav.addAdmin' },
  superAdmin: {
    userRole: EUserRoleSuperAdmin,
    Record: SuperAdmin,
    pictures: 'superAdmins',
    add: 'people.user.new super admin',
  },
} as const satisfies Partial<Record<AccountRole, OfficeAccount>>

export type OfficeRole = keyof typeof officeAccounts

export const officeAccountRoles = Object.keys(officeAccounts) as OfficeRole[]

export const isOfficeRole = (role: string | undefined): role is OfficeRole =>
  officeAccountRoles.some((known) => known === role)

/** The office role of a session, such as "manager" for "ROLE_MANAGER". */
export const officeRoleOf = (userRole: string | null | undefined) =>
  officeAccountRoles.find((role) => officeAccounts[role].userRole === userRole)
