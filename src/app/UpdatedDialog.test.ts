import { expect, it, vi } from 'vitest'
import { now, setTime } from '../common/clock'
import { dirtyState } from '../common/dirty'
import { loadAhead } from './loadAhead'
import { makePage } from './page.fixture'
import { followMissingCode } from './UpdatedDialog'

/** What the build does when the code of a screen, tab or dialog can't be loaded. */
async function missCode() {
  window.dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload: new TypeError('No code') }))
  await new Promise((resolve) => setTimeout(resolve, 5))
}

it('looks for a new version when code of the app is gone', async () => {
  makePage()
  const fetch = vi.fn<(url: string) => Promise<Response>>(async () => Response.json({ version: '9.0' }))
  vi.stubGlobal('fetch', fetch)
  followMissingCode()
  await missCode()
  expect(fetch.mock.calls.map(([url]) => url)).toEqual([expect.stringContaining('versionInfo')])
})

it('reloads the page when the network is back, but only once a minute unless the user asks for it', async () => {
  const { location } = makePage()
  let isOffline = true
  vi.stubGlobal('fetch', async () => {
    if (isOffline) throw new TypeError('Failed to fetch')
    return Response.json({})
  })
  followMissingCode()
  await missCode()
  expect(location.reload).not.toHaveBeenCalled()
  isOffline = false
  await loadAhead(missCode)
  expect(location.reload).not.toHaveBeenCalled()
  await missCode()
  await missCode()
  expect(location.reload).toHaveBeenCalledOnce()
  // The network fails a second time, and the user presses "Retry".
  Object.assign(navigator, { userActivation: { isActive: true } })
  await missCode()
  expect(location.reload).toHaveBeenCalledTimes(2)
})

const typed = { markDirty: () => true, markClean: () => dirtyState.markClean(typed) }

it.each<[string, string, () => void]>([
  ['has unsaved changes', '#', () => dirtyState.hold(typed)],
  ['has moved on', 'versionInfo', () => setTime(now() + 11_000)],
])(
  'leaves the page alone when the user %s by the time the network answers',
  async (_case, answered, goOn) => {
    const { location } = makePage()
    vi.stubGlobal('fetch', async (url: string) => {
      if (url.includes(answered)) goOn()
      return Response.json({})
    })
    sessionStorage.clear()
    followMissingCode()
    await missCode()
    expect(location.reload).not.toHaveBeenCalled()
    typed.markClean()
  },
)
