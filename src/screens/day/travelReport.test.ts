import { expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { Numpad } from '../../ui/numpad'
import { distance, passengers, takeTyped, travelTime, type TravelNumber } from './travelReport'

test.each<[TravelNumber, stored: number, keys: string, shown: string, taken: number, country?: string]>([
  [distance, 0, '12.5', '0', 12_500],
  [distance, 12_345, '', '12.35', 12_345],
  [distance, 12_500, '9', '12.50', 12_500],
  [distance, 123_456, 'C7', '123.46', 7000],
  [distance, 12_505, '', '7.77', 12_505, 'GB'],
  [distance, 0, '7.77', '0', 12_505, 'GB'],
  [passengers, 2, '', '2', 2],
  [passengers, 2, 'C3', '2', 3],
  [travelTime, 5_430_000, '', '0130', 5_430_000],
  [travelTime, 5_400_000, '0045', '0130', 2_700_000],
  [travelTime, 5_400_000, 'C', '0130', 0],
])('%o: %i, then "%s"', (kind, stored, keys, shown, taken, country = 'IE') => {
  setTenantSettings({ country })
  const numpad = new Numpad(kind.open(stored))
  expect(numpad.getValue()).toBe(shown)
  for (const key of keys) {
    if (key === 'C') numpad.clear()
    else if (key === '.') numpad.typeComma()
    else numpad.type(key)
  }
  expect(takeTyped(kind, stored, numpad)).toBe(taken)
})
