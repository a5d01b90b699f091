/*
 * Keeps every file of the phone page on the device, so that it starts, reloads and goes on without network.
 * It keeps no answer of the back end. The build fills in its version and its files.
 */
const version = 'BUILD_VERSION'
const files = ['BUILD_FILES']
const page = '/phone'
const prefix = 'phone-'
const store = prefix + version

self.addEventListener('install', (event) => {
  const requests = files.map((file) => new Request(file, { cache: 'reload' }))
  event.waitUntil(caches.open(store).then((cache) => cache.addAll(requests)))
})

self.addEventListener('activate', (event) => {
  event.waitUntil(
    (async () => {
      const others = (await caches.keys()).filter((name) => name.startsWith(prefix) && name !== store)
      // Another tab may still run the build before this one, and open screens of it.
      for (const name of others.slice(0, -1)) await caches.delete(name)
      await self.clients.claim()
    })(),
  )
})

// A new build waits until the page asks for it at its next start: files never change under a running page.
self.addEventListener('message', (event) => {
  if (event.data === 'takeOver') void self.skipWaiting()
})

async function keptFile(request) {
  // All names but the page's own change with the content.
  const cache = await caches.open(store)
  if (request.mode === 'navigate') return cache.match(page)
  // A font is asked for with an Origin, by which answers of the back end may vary; these files don't.
  const options = { ignoreVary: true }
  return (await cache.match(request, options)) ?? caches.match(request, options)
}

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  const isPage = request.mode === 'navigate' && /^\/phone(\.html)?\/?$/.test(pathname)
  if (origin !== self.location.origin || !(isPage || pathname.startsWith('/assets/'))) return
  event.respondWith(keptFile(request).then((kept) => kept ?? self.fetch(request)))
})
