import { vl } from '../common/vl'
import { publicRouter } from './PublicRouter'

/** Whether a link leads to a screen of the app; web addresses, files, mail and telephone are the browser's. */
export function isInApp(href: string | null): href is string {
  if (!href || /^(mailto|tel):?/.test(href)) return false
  return href.startsWith('#') || !/http|file/.test(href)
}

/** Goes to the screen that a clicked link names, with the question about unsaved changes. */
export function followLink(event: MouseEvent) {
  const link = (event.target as Element | null)?.closest?.('a')
  const href = link?.getAttribute('href') ?? null
  // With Ctrl or the middle button the browser opens a new tab.
  const isForBrowser = event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey
  if (isForBrowser || link?.target === '_blank' || link?.hasAttribute('download') || !isInApp(href)) return
  event.preventDefault()
  void (vl.router ?? publicRouter).navigate(href, { trigger: true })
}
