import { expect, test, vi } from 'vitest'
import { setTenantSettings } from '../common/tenantSettings.fixture'
import { getActivityAddress } from './activityAddress'

vi.stubGlobal('location', { origin: 'http://home' })

test.each<
  [orvelaGraphUrlForClient: string, userId: string | null, orvelaToken: string, address: string | null]
>([
  [
    'https://graph.example.org/day',
    'a&token=b',
    'c d',
    'https://graph.example.org/day?userid=a%26token%3Db&token=c%20d',
  ],
  ['/outside/activity', '1 ', 't', 'http://home/outside/activity?userid=1&token=t'],
  ['javascript:alert(1)', '1', 't', null],
  [' JavaScript:alert(1)', '1', 't', null],
  ['//elsewhere.example.org', '1', 't', null],
  ['/outside/activity', null, 't', null],
  ['/outside/activity', ' ', 't', null],
  ['/outside/activity', '1', '', null],
  ['', '1', 't', null],
  ['false', '1', 't', null],
])('%s of %s with %s: %s', (orvelaGraphUrlForClient, userId, orvelaToken, address) => {
  setTenantSettings({ properties: { orvelaGraphUrlForClient, orvelaToken } })
  expect(getActivityAddress(userId)).toBe(address)
})
