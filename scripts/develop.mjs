import { createServer } from 'vite'
import { root } from './setup.mjs'

/** Pages with live reload on PORT; the back end runs behind them and starts anew when its code changes. */
export async function develop() {
  const port = Number(process.env.PORT || 8080)
  const backendPort = port + 1
  process.env.PORT = String(backendPort)
  const own = /^\/($|\?|phone($|\?)|(index|phone)\.html|src\/|node_modules\/|@|package\.json)/
  const vite = await createServer({
    root,
    server: {
      port,
      strictPort: true,
      host: process.env.HOST || '127.0.0.1',
      proxy: {
        '^/': {
          target: `http://127.0.0.1:${backendPort}`,
          bypass: (request) => {
            if (/^\/phone($|\?)/.test(request.url)) return '/phone.html'
            return own.test(request.url) ? request.url : undefined
          },
        },
      },
    },
  })
  let running = await vite.ssrLoadModule('/backend/main.ts')
  vite.watcher.on('change', async (file) => {
    if (!file.startsWith(`${root}/backend/`)) return
    await running.close()
    running = await vite.ssrLoadModule('/backend/main.ts')
  })
  await vite.listen()
  vite.printUrls()
}
