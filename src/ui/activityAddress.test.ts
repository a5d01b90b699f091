import { expect, test, vi } from 'vitest'
import { getActivityAddress } from './activityAddress'

vi.stubGlobal('location', { origin: 'http://home' })

test.each<[place: string | null, userId: string | null, token: string | null, address: string | null]>([
  [
    'https://graph.example.org/day',
    'a&token=b',
    'c d',
    'https://graph.example.org/day?userid=a%26token%3Db&token=c%20d',
  ],
  ['/outside/activity', '1', 't', 'http://home/outside/activity?userid=1&token=t'],
  ['javascript:alert(1)', '1', 't', null],
  [' JavaScript:alert(1)', '1', 't', null],
  ['//elsewhere.example.org', '1', 't', null],
  ['/outside/activity', null, 't', null],
  ['/outside/activity', '1', '', null],
  [null, '1', 't', null],
])('%s of %s with %s: %s', (place, userId, token, address) => {
  expect(getActivityAddress(place, userId, token)).toBe(address)
})
