import type { Plugin } from 'vite'

const name = 'plain-scrolling'

/**
 * Dialogs take the widget set's own scroll bars along only to ask whether they are drawn with them. None here is, and with those
 * comes all that places popups, which the phone's first screens don't have.
 */
export const plainDialogs: Plugin = {
  name: 'plain-dialogs',
  apply: 'build',
  enforce: 'pre',
  resolveId: (source, importer) =>
    source.endsWith('/ScrollArea/ScrollArea.mjs') && /\/(Modal|Drawer)Root\.mjs$/.test(importer ?? '')
      ? name
      : undefined,
  load: (id) => (id === name ? 'export const ScrollArea = { Autosize: null }' : undefined),
}
