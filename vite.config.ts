import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin, type UserConfig } from 'vite'
import { noFixtures } from './scripts/noFixturesPlugin.ts'
import { pageTexts } from './scripts/pageTextsPlugin.ts'
import { plainDialogs } from './scripts/plainDialogsPlugin.ts'
import { phoneWorker } from './scripts/phoneWorkerPlugin.ts'
import { widgetStyles } from './scripts/widgetStylesPlugin.ts'

/**
 * Allows only scripts that are files of the app, not inline or evaluated ones. Pictures, maps and the back end may be on
 * other hosts. The development server needs inline scripts, so it doesn't get this policy.
 */
const policy = [
  "default-src 'self'",
  "script-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob: http: https:",
  "media-src 'self' data: blob: http: https:",
  "font-src 'self' data:",
  "connect-src 'self' http: https:",
  'frame-src blob: http: https:',
  "object-src 'none'",
  "base-uri 'self'",
].join('; ')

const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: policy },
      injectTo: 'head-prepend',
    },
  ],
}

const pages = { index: 'index.html', phone: 'phone.html' }

/** `--mode phone` or `--mode index` builds only that page, without anything that only the other page uses. */
export default defineConfig(({ mode }) => {
  const input = mode in pages ? { [mode]: pages[mode as keyof typeof pages] } : pages
  const config: UserConfig = {
    // The document store uses Node's name for the global object.
    define: { global: 'globalThis' },
    build: {
      target: 'es2022',
      rolldownOptions: { input },
      // Both pages are built into one folder at the same time.
      emptyOutDir: false,
      // If the network fails during a preload, Safari can't import that script later, not even after a reload.
      modulePreload: false,
      // The licences of the packages in this page. The footer links to this file.
      license: { fileName: `licences-${mode}.txt` },
      chunkSizeWarningLimit: 2000,
    },
  }
  return {
    ...config,
    plugins: [
      react(),
      widgetStyles(config),
      pageTexts(config),
      phoneWorker(),
      contentPolicy,
      plainDialogs,
      noFixtures,
    ],
  }
})
