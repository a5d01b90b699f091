import { expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { User } from '../../model/user/User'
import { carerEntries } from './carerEntries'
import { entriesFor, getCustomLinks, type MenuPlace } from './entries'
import { additions, pages, tools } from './officeEntries'
import { getDisplayName, userEntries } from './userEntries'

const links = 'Wiki;https://wiki.example.org,Forms;https://forms.example.org'
const found = (entries: readonly MenuPlace[], role = 'ROLE_CARER') =>
  entriesFor(entries, role)
    .map(({ id }) => (id === 'line' ? '|' : id.replace('menu_', '')))
    .join(' ')

const menus = { pages, tools, additions, own: userEntries }
const allTools = 'addItemMenu messageSending activityFeed settings'
const allAdditions = 'addVisit | addClient addCarer addUser addAdmin addEnquiryAdmin addClientCoordinator'

test.each<[string, Partial<Record<keyof typeof menus, string>>]>([
  [
    'ROLE_MANAGER',
    {
      pages: 'home visits people reports',
      tools: allTools,
      additions: 'addVisit | addClient addCarer',
      own: 'profile | customLinks | language | help | logout',
    },
  ],
  [
    'ROLE_ADMIN',
    {
      pages: 'home visits people reports',
      tools: allTools,
      additions: allAdditions,
      own: 'profile | export | customLinks | language | help | logout',
    },
  ],
  [
    'ROLE_SUPERADMIN',
    {
      pages: 'home visits people reports',
      tools: allTools,
      additions: allAdditions,
      own: 'profile | import export | services systemsettings accountsettings | customLinks | language | help | logout',
    },
  ],
  [
    'ROLE_CLIENT_COORDINATOR',
    {
      pages: 'home people reports',
      tools: allTools,
      additions: 'addClient addCarer',
      own: 'profile | customLinks | language | help | logout',
    },
  ],
  [
    'ROLE_SYSTEM_ADMIN',
    {
      pages: 'home',
      tools: '',
      own: 'services | customLinks | language | help | logout',
    },
  ],
  ['ROLE_ENQUIRYADMIN', { pages: 'home', tools: '', own: 'customLinks | language help logout' }],
  ['ROLE_CONTACT', { own: 'language logout' }],
])('the menus of %s have what the role may do', (role, expected) => {
  vi.stubEnv('VITE_SUPPORT_SITE_EN', 'https://help.example.org')
  setTenantSettings({
    importInterfaces: { cibit: false },
    properties: { customLinks: links, messageCenter: 'yes', clientCoordinatorEnabled: 'yes' },
  })
  const names = Object.keys(expected) as (keyof typeof menus)[]
  expect(Object.fromEntries(names.map((name) => [name, found(menus[name], role)]))).toEqual(expected)
})

test('the menus leave out what the organisation has switched off, and help if the build has none', () => {
  vi.stubEnv('VITE_SUPPORT_SITE_EN', '')
  setTenantSettings({
    importInterfaces: { cibit: true },
    properties: { customLinks: '', messageCenter: 'false', clientCoordinatorEnabled: '' },
  })
  expect(found(tools, 'ROLE_ADMIN')).toBe('addItemMenu activityFeed settings')
  expect(found(additions, 'ROLE_ADMIN')).not.toContain('addClientCoordinator')
  expect(found(userEntries, 'ROLE_MANAGER')).toBe('profile | import | language | logout')
})

test.each([
  [{ mobileShowEmergencyMessage: 'false', mobileCanTakeVisits: ' true ' }, true, true],
  [{ mobileShowEmergencyMessage: '', mobileCanTakeVisits: 'yes' }, false, false],
  [{}, false, false],
])('a carer with %j', (properties: Record<string, string>, hasMessages, hasOthersVisits) => {
  setTenantSettings({ properties })
  const ids = found(carerEntries).split(' ')
  expect([ids.includes('messages'), ids.includes('emergencyMsg')]).toEqual([hasMessages, hasMessages])
  expect(ids.includes('otherCarersVisits')).toBe(hasOthersVisits)
  expect(ids).toEqual(expect.arrayContaining(['visits', 'profile', 'weeklyCalendar', 'feedback', 'logout']))
})

test("the organisation's own links lead to pages, never to code", () => {
  const address = 'https://a.example'
  setTenantSettings({
    properties: {
      customLinks: `A;${address};x, B,C;JavaScript:alert(1),D; java\tscript:x,E;data:text/html,F; tel:112,G;#reports/nurse`,
    },
  })
  expect(getCustomLinks()).toEqual([
    { name: 'A', address },
    { name: 'F', address: 'tel:112' },
    { name: 'G', address: '#reports/nurse' },
  ])
})

test.each([
  [{ firstnames: 'Anna', lastname: 'Aalto' }, 'Aalto Anna'],
  [{ email: 'anna@example.org' }, 'anna@example.org'],
  [{ email: '  ' }, 'anna'],
])('a user with %j is shown as "%s"', (values, name) => {
  setTenantSettings({})
  expect(getDisplayName(new User({ username: 'anna', ...values }))).toBe(name)
})
