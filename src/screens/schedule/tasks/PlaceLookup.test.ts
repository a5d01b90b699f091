import { expect, it, vi } from 'vitest'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import { PlaceLookup } from './PlaceLookup'

/** A geocoder that answers when it is told to; the latitude is the house number. */
function openMap() {
  setTenantSettings({ country: 'FI' })
  const answers: (() => void)[] = []
  const found: number[] = []
  vi.stubGlobal('location', { origin: 'http://home', pathname: '/', hostname: 'home' })
  vi.stubGlobal('fetch', async (url: string) => {
    await new Promise<void>((resolve) => answers.push(resolve))
    const latitude = Number(/\d+/.exec(decodeURIComponent(url.split('address=')[1]!))?.[0] ?? 0)
    const results = latitude ? [{ latitude, longitude: 25, types: [] }] : []
    return Response.json({ status: latitude ? 'OK' : 'ZERO_RESULTS', results })
  })
  const lookup = new PlaceLookup({ addressRoad: 'Kuja 1' }, ({ latitude }) => found.push(latitude))
  return { lookup, answers, found }
}

it('uses only the answer for the latest address', async () => {
  const { lookup, answers, found } = openMap()
  lookup.ask({ addressRoad: 'Kuja 1' })
  expect(answers).toHaveLength(0)
  lookup.ask({ addressRoad: 'Kuja 2' })
  lookup.ask({ addressRoad: 'Kuja 3' })
  answers[1]!()
  await lookup.settle()
  answers[0]!()
  await new Promise((resolve) => setTimeout(resolve))
  expect(found).toEqual([3])
})

it('leaves the pin where the user has dragged it, or where it was when nothing is found', async () => {
  const { lookup, answers, found } = openMap()
  lookup.ask({ addressRoad: 'Kuja 2' })
  lookup.drop()
  answers[0]!()
  await lookup.settle()
  lookup.ask({ addressRoad: 'Ei mikään' })
  answers[1]!()
  await lookup.settle()
  expect(found).toEqual([])
})
