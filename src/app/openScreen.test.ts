import { expect, it, vi } from 'vitest'
import { regions, showModal } from '../ui/regions'
import { openScreen } from './openScreen'
import { makePage } from './page.fixture'
import { screens } from './screens'

it('asks whether the app was updated when the code of a screen is gone', async () => {
  makePage()
  const fetch = vi.fn<(url: string) => Promise<Response>>(async () => Response.json({ version: '9.0' }))
  vi.stubGlobal('fetch', fetch)
  screens.home = () => Promise.reject(new TypeError('Failed to fetch dynamically imported module'))
  await openScreen('home')
  expect(fetch.mock.calls.map(([url]) => url)).toEqual([expect.stringContaining('versionInfo')])
})

it('loads the page anew when the network is back, once, since the browser would never ask for the code again', async () => {
  const { location } = makePage()
  let isOffline = true
  vi.stubGlobal('fetch', async () => {
    if (isOffline) throw new TypeError('Failed to fetch')
    return Response.json({})
  })
  screens.home = () => Promise.reject(new TypeError('Failed to fetch dynamically imported module'))
  const tap = async () => {
    await openScreen('home')
    await new Promise((resolve) => setTimeout(resolve, 5))
    return location.reload.mock.calls.length
  }
  expect(await tap()).toBe(0)
  isOffline = false
  expect(await tap()).toBe(1)
  expect(await tap()).toBe(1)
})

it('closes the dialogs of the screen before, and none that was opened while the new one loaded', async () => {
  screens.home = async () => ({ default: () => null })
  showModal('Of the screen before', 'old')
  const opening = openScreen('home')
  showModal('New visit', 'new')
  await opening
  expect(regions.modals.map(({ name }) => name)).toEqual(['new'])
})
