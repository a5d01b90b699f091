import { afterEach, beforeEach, expect, it } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { getDotStyle, markFeaturesSeen } from './announcedFeatures'
import { FeatureIndicatorConstants } from './FeatureIndicatorConstants'

const { PROPERTIES } = FeatureIndicatorConstants
let stored = ''

beforeEach(() => {
  stored = ''
  PROPERTIES.ROUTES = {
    PROPERTY_NAME: 'routesEnabled',
    REQUIRE_PROPERTY: true,
    URL: 'routes',
    PATH_LOCATORS: ['#menu_reports'],
    CUSTOM_CSS: [{ top: 0 }],
  }
  setTenantSettings({ properties: { routesEnabled: 'true' } })
  Object.assign(vl, {
    user: { get: () => 7 },
    userRole: 'ROLE_MANAGER',
    userSettingsCollection: {
      findByName: (name: string) =>
        name === 'userProperty.userProperty.feature' && stored ? { get: () => stored } : undefined,
      store: (_name: string, _type: string, value: string) => Promise.resolve((stored = value)),
    },
  })
})
afterEach(() => {
  delete PROPERTIES.ROUTES
  Object.assign(vl, { userRole: null, userSettingsCollection: null })
})

it('marks a new feature until its page has been opened once', () => {
  stored = 'older'
  expect(getDotStyle('#menu_reports')).toEqual({ top: 0 })
  expect(getDotStyle('#menu_home')).toBeNull()
  markFeaturesSeen('https://velmora.example/#reports/other')
  expect(getDotStyle('#menu_reports')).not.toBeNull()
  markFeaturesSeen('https://velmora.example/#reports/routes')
  expect(stored).toBe('older,routesEnabled')
  expect(getDotStyle('#menu_reports')).toBeNull()
})

it('announces nothing if the feature is off', () => {
  setTenantSettings({})
  expect(getDotStyle('#menu_reports')).toBeNull()
})

it('stores nothing for carers', () => {
  vl.userRole = 'ROLE_CARER'
  markFeaturesSeen('#reports/routes')
  expect(stored).toBe('')
})
