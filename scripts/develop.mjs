import { createServer } from 'vite'
import { root } from './setup.mjs'

/** Addresses that the development server answers itself; all others are the back end's. */
const own = /^\/($|\?|(index|phone)\.html|startFailed\.js|src\/|node_modules\/|@|package\.json)/
const phone = /^\/phone($|\?)/

/** Serves the pages with live reload on PORT. The back end runs behind them and restarts when its code changes. */
export async function develop() {
  const port = Number(process.env.PORT || 8080)
  const backendPort = port + 1
  process.env.PORT = String(backendPort)
  process.env.PAGES_PORT = String(port)
  let starting
  const vite = await createServer({
    root,
    server: {
      port,
      strictPort: true,
      host: process.env.HOST || '127.0.0.1',
      watch: { ignored: ['build', 'data', 'test-results'].map((folder) => `${root}/${folder}/**`) },
      proxy: {
        '^/': {
          target: `http://127.0.0.1:${backendPort}`,
          bypass: async ({ url }) => {
            if (phone.test(url)) return '/phone.html'
            if (own.test(url)) return url
            // While the back end restarts, requests wait for it.
            await starting
          },
        },
      },
    },
  })
  // Vite's own listener would end the process before the back end has released its data file.
  process.removeAllListeners('SIGTERM')

  const { moduleGraph } = vite.environments.ssr
  let backend = null
  async function startBackend() {
    await backend?.close()
    backend = null
    moduleGraph.invalidateAll()
    try {
      backend = await vite.ssrLoadModule('/backend/main.ts')
    } catch (error) {
      // It starts again once the code is corrected.
      console.error(error)
    }
  }
  starting = startBackend()
  vite.watcher.on('change', (file) => {
    if (moduleGraph.getModulesByFile(file)?.size) starting = starting.then(startBackend)
  })
  await vite.listen()
  await starting
}
