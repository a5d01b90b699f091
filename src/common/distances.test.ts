import { beforeEach, describe, expect, test } from 'vitest'
import { setTenantSettings } from './tenantSettings.fixture'
import * as distances from './distances'

beforeEach(() => setTenantSettings({ country: 'FI' }))

test('from Helsinki to Tampere', () => {
  expect(distances.calculateDistance(60.1699, 24.9384, 61.4978, 23.761)).toBeCloseTo(160.8, 0)
})

describe('reporting a visit', () => {
  /** Converts metres to degrees of latitude. */
  const metres = (count: number) => count / 111_195

  test.each([
    { allowed: undefined, away: 99, accuracy: undefined, inside: true },
    { allowed: undefined, away: 60, accuracy: 50, inside: false },
    { allowed: '250', away: 240, accuracy: 0, inside: true },
    { allowed: '100 m', away: 101, accuracy: 0, inside: false },
  ])('$away m away, accuracy $accuracy, allowed $allowed', ({ allowed, away, accuracy, inside }) => {
    setTenantSettings({ properties: allowed ? { visitMaxDistance: allowed } : {} })
    expect(distances.isInsideAllowedArea(60, 25, 60 + metres(away), 25, accuracy)).toBe(inside)
  })
})

test.each([
  ['FI', 0, '< 0.1 km', '0 km', '0km', '0 km'],
  ['FI', 0.05, '< 0.1 km', '0.1 km', '0.1 km', '0.1 km'],
  ['FI', 2.46, '2.5 km', '2.5 km', '2.5 km', '2.5 km'],
  ['FI', 12.4, '12 km', '12 km', '12 km', '12.4 km'],
  ['GB', 0, '< 0.1 mi', '0 mi', '0mi', '0 mi'],
  ['GB', 9.9, '6.2 mi', '6.2 mi', '6.2 mi', '6.2 mi'],
  ['GB-NIR', 10, '6 mi', '6 mi', '6 mi', '6.2 mi'],
])('%s writes %d km', (country, km, plain, exact, tight, long) => {
  setTenantSettings({ country })
  expect(distances.toDistanceString(km)).toBe(plain)
  expect(distances.toExactDistanceString(km)).toBe(exact)
  expect(distances.toTightDistanceString(km)).toBe(tight)
  expect(distances.toTightLongDistanceString(km)).toBe(long)
})

test('a price per mile is stored per kilometre and read back', () => {
  setTenantSettings({ country: 'GB' })
  expect(distances.setPriceByKilometer(1.609344)).toBeCloseTo(1)
  expect(distances.getPriceByKilometer(1)).toBeCloseTo(1.609344)
})

test.each([
  [undefined, undefined, 100],
  [undefined, 60, 60],
  [90, 60, 90],
  [0, 0, 100],
])('10 km on foot, at least %s and at most %s minutes', (least, most, minutes) => {
  const walker = { get: () => 'WALKING' }
  expect(distances.getTravelTimeMin(10, least, most, walker)).toBeCloseTo(minutes)
})
