/*
 * Keeps every file of the phone page on the device, so that it starts, reloads and goes on without network.
 * It keeps no answer of the back end. The build fills in its version and its files.
 */
const version = 'BUILD_VERSION'
const files = ['BUILD_FILES']
const store = `phone-${version}`

self.addEventListener('install', (event) => {
  event.waitUntil(
    caches
      .open(store)
      .then((cache) => cache.addAll(files.map((file) => new Request(file, { cache: 'reload' })))),
  )
})

self.addEventListener('activate', (event) => {
  event.waitUntil(
    (async () => {
      for (const name of await caches.keys())
        if (name.startsWith('phone-') && name !== store) await caches.delete(name)
      await self.clients.claim()
    })(),
  )
})

// A new build waits until the page asks for it at its next start: files never change under a running page.
self.addEventListener('message', (event) => {
  if (event.data === 'takeOver') void self.skipWaiting()
})

self.addEventListener('fetch', (event) => {
  const { request } = event
  const url = new URL(request.url)
  if (request.method !== 'GET' || url.origin !== self.location.origin) return
  const path =
    request.mode === 'navigate' && /^\/phone(\.html)?\/?$/.test(url.pathname) ? '/phone' : url.pathname
  if (!files.includes(path)) return
  event.respondWith(
    caches
      .open(store)
      .then((cache) => cache.match(path))
      .then((kept) => kept ?? fetch(request)),
  )
})
