import type { Plugin } from 'vite'

const name = 'plain-scrolling'

/**
 * The widget set's dialogs import its scroll area only to check whether they use it. None here does. The import would also bring
 * the code that positions popups, which the phone's first screens don't need.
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
