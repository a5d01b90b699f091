/*
 * Keeps every file of the phone page on the device, so that it starts, reloads and goes on without network.
 * It keeps no answer of the back end. The build fills in its version and its files.
 *
 * A new build comes in the background, and the next start of the page runs it. A page that is open goes on with the
 * build that it began with: all names but the page's own change with the content, and earlier files stay for a while.
 */
const version = 'BUILD_VERSION'
const files = ['BUILD_FILES']
const page = '/phone'
const prefix = 'phone-'
const store = prefix + version
const earlierBuilds = 2

self.addEventListener('install', (event) => {
  const requests = files.map((file) => new Request(file, { cache: 'reload' }))
  event.waitUntil(caches.open(store).then((cache) => cache.addAll(requests)))
  void self.skipWaiting()
})

self.addEventListener('activate', (event) => {
  event.waitUntil(
    (async () => {
      const others = (await caches.keys()).filter((name) => name.startsWith(prefix) && name !== store)
      for (const name of others.slice(0, -earlierBuilds)) await caches.delete(name)
      await self.clients.claim()
    })(),
  )
})

async function keptFile(request) {
  const cache = await caches.open(store)
  if (request.mode === 'navigate') return cache.match(page)
  // Fonts are asked for with other headers than those with which the files came.
  const anyHeaders = { ignoreVary: true }
  return (await cache.match(request, anyHeaders)) ?? caches.match(request, anyHeaders)
}

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  const isPage = request.mode === 'navigate' && /^\/phone(\.html)?\/?$/.test(pathname)
  if (origin !== self.location.origin || !(isPage || pathname.startsWith('/assets/'))) return
  event.respondWith(keptFile(request).then((kept) => kept ?? self.fetch(request)))
})
