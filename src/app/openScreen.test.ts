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

it('closes the dialogs of the screen before, and none that was opened while the new one loaded', async () => {
  screens.home = async () => ({ default: () => null })
  showModal('Of the screen before', 'old')
  const opening = openScreen('home')
  showModal('New visit', 'new')
  await opening
  expect(regions.modals.map(({ name }) => name)).toEqual(['new'])
})
