import { TIME_SECOND } from '../common/constants'
import { noteMissingCode } from '../common/errors'
import { request } from '../common/http'
import { vl } from '../common/vl'
import { isLoadingAhead } from './loadAhead'

/** Whether the user has pressed anything since the page was opened. */
let isUsed = false

let reloading = Promise.resolve(false)
/** Whether the page is about to reload for the code that was last missing. */
export const isReloading = () => reloading

/**
 * Some code only comes with a new page: an update has removed the old file, or the browser, such as Firefox, doesn't
 * request a file again that has failed once. Only a user who has pressed something gets a new page, or a broken page
 * would reload forever.
 */
async function reloadForCode() {
  if (!isUsed) return false
  try {
    // Without network, a reload would replace the page with the browser's error. A late one would interrupt the user.
    await request(location.href, { credentials: 'signIn', expect: 'text', timeout: 10 * TIME_SECOND })
  } catch {
    return false
  }
  if (vl.dirty) return false
  location.reload()
  return true
}

/**
 * The build fires this event for all code that loads on demand, at each new attempt. Never reload the page for code
 * that is only being loaded ahead.
 */
export function followMissingCode() {
  for (const press of ['click', 'keydown'])
    window.addEventListener(press, () => (isUsed = true), { capture: true, once: true })
  window.addEventListener('vite:preloadError', ({ payload }) => {
    noteMissingCode(payload)
    // Missing files are handled one after the other, because a reload cuts off the requests for the others.
    if (!isLoadingAhead()) reloading = reloading.then((isDone) => isDone || reloadForCode())
  })
}
