import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { setClock } from './clock'
import { setTenantSettings } from './tenantSettings.fixture'
import * as places from './places'
import { setLanguage } from './texts'

beforeEach(() => setTenantSettings({ country: 'FI' }))

describe('geocoding', () => {
  afterEach(() => void vi.unstubAllGlobals())

  test.each([
    ['FI', ['Kauppakatu 1', 'B 2', 'Tampere', '33101', ''], 'Kauppakatu 1,+33101,+Tampere, finland'],
    ['FI', ['', 'B 2', '', '', 'Pirkanmaa'], null],
    ['IE', ['', '', 'Cork', '', ''], ',+Cork,+ ireland'],
    [
      'GB',
      ['1 High St', 'Flat 2', 'Derby', 'DE1 1AA', 'Derbys'],
      '1 High St Flat 2,+Derby,+Derbys,+DE1 1AA,+ united kingdom',
    ],
    ['SG', ['Main Rd', null, null, null, null], 'Main Rd'],
  ] as const)('%s asks for %j', (country, [road, road2, postOffice, postalCode, state], query) => {
    setTenantSettings({ country })
    expect(places.getAddressQuery(road, road2, postOffice, postalCode, state)).toBe(query)
  })

  const answer = (body: object) => {
    const fetch = vi.fn<(url: string) => Promise<Response>>(async () => new Response(JSON.stringify(body)))
    vi.stubGlobal('fetch', fetch)
    return fetch
  }

  test('an empty address is not sent to the service, and for a known one the first place counts', async () => {
    const place = { latitude: 61.5, longitude: 23.8, types: ['street_address'] }
    const fetch = answer({ status: 'OK', results: [place, { ...place, latitude: 1 }] })
    expect(await places.getCode('', '', '', '', '')).toBeNull()
    expect(fetch).not.toHaveBeenCalled()
    expect(await places.getCode('Hämeenkatu 1', '', 'Tampere', '', '')).toEqual(place)
    expect(fetch.mock.calls[0]![0]).toContain('?address=H%C3%A4meenkatu%201%2C%2BTampere%2C%20finland')
  })

  test('a service that never answers delays nobody for long', async () => {
    vi.stubGlobal('fetch', (_url: string, { signal }: RequestInit) => {
      return new Promise((_resolve, reject) => signal!.addEventListener('abort', reject))
    })
    let waited = 0
    setClock({ now: () => 0, setTimeout: (run, ms) => setTimeout(run, (waited = ms) / 1e4), clearTimeout })
    await expect(places.getCode('Hämeenkatu 1', '', 'Tampere', '', '')).rejects.toMatchObject({ status: 0 })
    expect(waited).toBeLessThanOrEqual(10_000)
    setClock()
  })

  test("an address that isn't found is an error", async () => {
    answer({ status: 'ZERO_RESULTS', results: [] })
    await expect(places.getCode('Nowhere', '', '', '', '')).rejects.toMatchObject({
      status: 'ZERO_RESULTS',
    })
  })
})

describe('the centre of a map', () => {
  afterEach(() => setLanguage('en-US'))
  const companyAddress = { latitude: 60.2, longitude: 24.9 }

  test.each([
    { coords: { latitude: 61, longitude: 24 }, settings: {}, centre: [61, 24, 15] },
    { coords: { latitude: 61, longitude: 24, zoom: 9 }, settings: {}, centre: [61, 24, 9] },
    {
      coords: { latitude: 0, longitude: 24 },
      settings: { country: 'FI', companyAddress },
      centre: [60.2, 24.9, 12],
    },
    { coords: null, settings: { country: 'IE', companyAddress: {} }, centre: [53.428665, -8.32871, 7] },
    { coords: null, settings: { country: 'GB-NIR' }, centre: [54.4207233, -7.2042195, 5] },
  ])('$coords with $settings', ({ coords, settings, centre }) => {
    setTenantSettings(settings)
    expect(Object.values(places.checkForNullCoords(coords))).toEqual(centre)
  })

  test('if the country is unknown, the language decides', () => {
    setTenantSettings({})
    setLanguage('fi-FI')
    expect(places.checkForNullCoords().latitude).toBe(62.226996)
  })
})
