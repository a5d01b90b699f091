import { vl } from '../common/vl'
import { publicRouter } from './PublicRouter'

/** Whether a link leads to a screen of the app. The browser opens web addresses, files, mail and phone numbers. */
export function isInApp(href: string | null): href is string {
  if (!href || /^(mailto|tel):?/.test(href)) return false
  return href.startsWith('#') || !/http|file/.test(href)
}

/** Opens the screen that a clicked link leads to, after asking about unsaved changes. */
export function followLink(event: MouseEvent) {
  const link = (event.target as Element | null)?.closest?.('a')
  const href = link?.getAttribute('href') ?? null
  // With Ctrl or the middle button the browser opens a new tab.
  const isForBrowser = event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey
  if (isForBrowser || link?.target === '_blank' || link?.hasAttribute('download') || !isInApp(href)) return
  event.preventDefault()
  void (vl.router ?? publicRouter).navigate(href, { trigger: true })
}
