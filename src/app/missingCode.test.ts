import { expect, it, vi } from 'vitest'
import { dirtyState } from '../common/dirty'
import { loadAhead } from './loadAhead'
import { followMissingCode } from './missingCode'
import { makePage } from './page.fixture'

/** What the build does when the code of a screen, tab or dialog can't be loaded. */
async function missCode() {
  window.dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload: new TypeError('No code') }))
  await new Promise((resolve) => setTimeout(resolve, 5))
}

it('reloads the page for missing code, but only for a user who has asked for it and has nothing to lose', async () => {
  const { location } = makePage()
  const typed = { markDirty: () => true, markClean: () => dirtyState.markClean(typed) }
  const answer = vi.fn<() => Response>(() => new Response('<html>'))
  // A proxy in front of the app wants its cookie.
  vi.stubGlobal('fetch', async (_url: string, { credentials }: RequestInit) =>
    credentials === 'omit' ? new Response('', { status: 401 }) : answer(),
  )
  followMissingCode()
  // After a reload the first screen is missing again: another reload wouldn't help.
  await missCode()
  window.dispatchEvent(new Event('click'))
  await loadAhead(missCode)
  answer.mockImplementationOnce(() => {
    throw new TypeError('Failed to fetch')
  })
  await missCode()
  answer.mockReturnValueOnce(new Response('Bad Gateway', { status: 502 }))
  await missCode()
  answer.mockImplementationOnce(() => {
    dirtyState.hold(typed)
    return new Response('<html>')
  })
  await missCode()
  expect(answer).toHaveBeenCalledTimes(3)
  expect(location.reload).not.toHaveBeenCalled()

  typed.markClean()
  await missCode()
  expect(location.reload).toHaveBeenCalledOnce()
})
