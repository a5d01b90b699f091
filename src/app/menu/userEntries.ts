import {
  IconBook,
  IconDownload,
  IconPower,
  IconShoppingCart,
  IconTool,
  IconUpload,
  IconUser,
} from '@tabler/icons-react'
import {
  EUserRoleCarer,
  EUserRoleContact,
  EUserRoleEnquiryAdmin,
  EUserRoleSuperAdmin,
  EUserRoleSystemAdmin,
} from '../../common/constants'
import { administrators } from '../../common/signedIn'
import { vl } from '../../common/vl'
import type { User } from '../../model/user/User'
import { officeRoles } from '../routes'
import { getCustomLinks, type MenuEntry, type MenuPlace } from './entries'
import { getHelpAddress } from './helpCentre'

const owners = [EUserRoleSuperAdmin, EUserRoleSystemAdmin]
const withoutContacts = [...officeRoles, EUserRoleSystemAdmin, EUserRoleCarer]
const withoutEnquiries = [...withoutContacts, EUserRoleContact]

const hasImports = (role: string | null) =>
  role === EUserRoleSuperAdmin || Object.values(vl.settings().get('importInterfaces') ?? {}).some(Boolean)

/** The menu behind the user's own name. */
export const userEntries: (MenuEntry | MenuPlace)[] = [
  { id: 'refresh', label: 'nav.refresh', roles: [EUserRoleCarer] },
  { id: 'profile', label: 'nav.profile', icon: IconUser, roles: officeRoles },
  { id: 'line', roles: withoutEnquiries },
  {
    id: 'import',
    label: 'nav.import',
    icon: IconDownload,
    to: '#interfaces',
    roles: officeRoles,
    isOn: hasImports,
  },
  {
    id: 'export',
    label: 'nav.export',
    icon: IconUpload,
    to: '#interfaces/export',
    roles: administrators,
  },
  { id: 'line', roles: officeRoles },
  { id: 'services', label: 'nav.services', icon: IconShoppingCart, to: '#services', roles: owners },
  {
    id: 'systemsettings',
    label: 'nav.systemsettings',
    icon: IconTool,
    to: '#systemsettings',
    roles: [EUserRoleSuperAdmin],
  },
  {
    id: 'accountsettings',
    label: 'nav.accountsettings',
    icon: IconTool,
    to: '#accountsettings',
    roles: [EUserRoleSuperAdmin],
  },
  { id: 'line', roles: owners },
  {
    id: 'customLinks',
    roles: [...officeRoles, EUserRoleSystemAdmin, EUserRoleEnquiryAdmin],
    isOn: () => getCustomLinks().length > 0,
  },
  { id: 'line' },
  { id: 'language' },
  { id: 'line', roles: withoutContacts },
  {
    id: 'help',
    label: 'nav.help',
    icon: IconBook,
    roles: [...withoutContacts, EUserRoleEnquiryAdmin],
    isOn: () => Boolean(getHelpAddress()),
  },
  { id: 'line', roles: withoutContacts },
  { id: 'logout', label: 'login.logout', icon: IconPower },
]

/** The user's name, email address or username: the first that isn't blank. */
export const getDisplayName = (user: User) =>
  [user.getFullName(), user.get('email'), user.get('username')].find((name) => name?.trim()) ?? ''
