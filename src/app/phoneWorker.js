/*
 * Stores all files of the phone page on the device, so that it starts, reloads and keeps working without network. It
 * never stores the back end's answers. The build fills in the version and the files.
 *
 * A new build is downloaded in the background, and runs when the page next starts. An open page continues with its own
 * build: all file names except the page's change with the content, and earlier files stay for a while.
 */
const version = 'BUILD_VERSION'
const files = ['BUILD_FILES']
const page = '/phone'
const prefix = 'phone-'
const store = prefix + version
const earlierBuilds = 2

/** A proxy may answer with a page of its own, such as a login. If that were stored, it would replace the app for good. */
async function isOwn(file, answer) {
  if (!answer.ok) return false
  if (file !== page) return !answer.headers.get('Content-Type')?.includes('text/html')
  const text = await answer.clone().text()
  return files.some((other) => other !== page && text.includes(other))
}

async function keep(file) {
  const answer = await self.fetch(file, { cache: 'reload' })
  if (!(await isOwn(file, answer))) throw new Error(`The answer is not ${file}`)
  await (await caches.open(store)).put(file, answer)
}

self.addEventListener('install', (event) => {
  event.waitUntil(Promise.all(files.map(keep)))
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
  // Fonts are requested with other headers than those with which the files were stored.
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
