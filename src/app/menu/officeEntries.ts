import {
  IconCalendar,
  IconHome,
  IconList,
  IconMessage,
  IconPlus,
  IconSettings,
  IconUser,
} from '@tabler/icons-react'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyClientCoordinatorEnabled, EPropertyMessageCenterEnabled } from '../../common/propertyNames'
import { administrators } from '../../common/signedIn'
import { officeRoles, planningRoles } from '../routes'
import type { MenuEntry, MenuPlace } from './entries'

export const pages: MenuEntry[] = [
  { id: 'menu_home', label: 'nav.home', icon: IconHome, to: '#' },
  { id: 'menu_visits', label: 'nav.visits', icon: IconCalendar, to: '#visits', roles: planningRoles },
  { id: 'menu_people', label: 'nav.people', icon: IconUser, to: '#people', roles: officeRoles },
  { id: 'menu_reports', label: 'nav.reports', icon: IconList, to: '#reports', roles: officeRoles },
]

/** The icons at the right end of the bar. */
export const tools: (MenuEntry | MenuPlace)[] = [
  { id: 'addItemMenu', label: 'functions.add', icon: IconPlus, roles: officeRoles },
  {
    id: 'messageSending',
    label: 'nav.compose',
    icon: IconMessage,
    roles: officeRoles,
    isOn: () => isPropertyEnabled(EPropertyMessageCenterEnabled, true),
  },
  { id: 'activityFeed', roles: officeRoles },
  {
    id: 'menu_settings',
    label: 'nav.settings.settings',
    icon: IconSettings,
    to: '#settings',
    roles: officeRoles,
  },
]

/** The menu behind the plus button. */
export const additions: (MenuEntry | MenuPlace)[] = [
  { id: 'addVisit', label: 'nav.addVisit', roles: planningRoles },
  { id: 'line' },
  { id: 'addClient', label: 'nav.addClient', to: '#people/clients/add' },
  { id: 'addCarer', label: 'nav.addCarer', to: '#people/carers/add' },
  { id: 'addUser', label: 'nav.addUser', to: '#people/users/add/manager', roles: administrators },
  { id: 'addAdmin', label: 'nav.addAdmin', to: '#people/users/add/admin', roles: administrators },
  {
    id: 'addEnquiryAdmin',
    label: 'nav.addEnquiryAdmin',
    to: '#people/users/add/enquiryAdmin',
    roles: administrators,
  },
  {
    id: 'addClientCoordinator',
    label: 'nav.addClientCoordinator',
    to: '#people/users/add/clientcoordinator',
    roles: administrators,
    isOn: () => isPropertyEnabled(EPropertyClientCoordinatorEnabled, true),
  },
]
