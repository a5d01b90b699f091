import { expect, test } from 'vitest'
import {
  EUserRoleAdmin as admin,
  EUserRoleCarer as carer,
  EUserRoleClientCoordinator as coordinator,
  EUserRoleContact as contact,
  EUserRoleManager as manager,
  EUserRoleSuperAdmin as superAdmin,
  EUserRoleSystemAdmin as systemAdmin,
} from '../common/constants'
import { findRoute } from './findRoute'

test.each([
  [carer, 'visits/create', 'visitCreate', { defaultDate: undefined }],
  [carer, 'visits/create/1767225600000', 'visitCreate', { defaultDate: '1767225600000' }],
  [manager, 'visits/2026-03-12', 'planning', { queryParams: { date: '2026-03-12', team: undefined } }],
  [manager, 'visits?date=2026-03-12&team=2', 'planning', { queryParams: { date: '2026-03-12', team: '2' } }],
  [manager, 'people', 'people', { activeTab: 'clients' }],
  [manager, 'people/teams', 'teamEdit', undefined],
  [manager, 'people/clients/add', 'clientEdit', {}],
  [carer, 'people/clients/7', 'clientPageMobile', { id: '7' }],
  [manager, 'people/clients/7/visit/9', 'clientPage', { id: '7', visitId: '9', view: 'feed' }],
  [manager, 'people/clients/7/mobile/info', 'clientPage', { id: '7', view: 'feed' }],
  [manager, 'people/clients/7/view/Contacts', 'clientEdit', { id: '7', currentTab: 'contacts' }],
  [
    contact,
    'people/clients/7/calendar?weeks=2',
    'clientPage',
    { id: '7', view: 'calendar', queryParams: { weeks: '2' } },
  ],
  [manager, 'print/careplan/3/yes', 'careplanPrint', { carePlanId: '3', autoPrint: false }],
  [manager, 'people/carers/add/certifications', 'nurseEdit', {}],
  [manager, 'nurses/4', 'nurseEdit', { id: '4', currentTab: 'general' }],
  [manager, 'people/users/admin/2', 'userEdit', { userLevel: admin, id: '2' }],
  [contact, 'people/users/contact/12', 'contactProfile', { id: '12' }],
  [manager, 'people/users/add/constructor', 'userEdit', { userLevel: 'ROLE_ENQUIRYADMIN' }],
  [
    manager,
    'reports/nurse/a/b/2/5/DONE',
    'monthlyReport',
    { startDate: 'a', endDate: 'b', teamId: '2', personId: '5', visitStatus: 'DONE', mode: 'carer' },
  ],
])('%s at "%s" asks for %s', (role, address, screen, options) => {
  const route = findRoute(address, role)!
  expect(route.screen).toBe(screen)
  expect(route.options).toEqual(options)
  expect(route.roles).toContain(role)
})

test.each([
  [coordinator, 'visits'],
  [coordinator, 'visitroster/1767225600000'],
  [manager, 'people/users'],
  [manager, 'reports/clientaccesslog'],
  [manager, 'profile'],
  [contact, 'people/clients/7/medication'],
  [contact, 'people'],
  [systemAdmin, 'settings'],
  [superAdmin, 'visit/5'],
])('%s may not see "%s"', (role, address) => {
  expect(findRoute(address, role)!.roles).not.toContain(role)
})

test('an unknown address has no route', () => {
  expect(findRoute('map', manager)).toBeUndefined()
})
