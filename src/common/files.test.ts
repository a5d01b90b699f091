import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { errorToastLines } from './errors'
import { getFileUrl, loadImage, openFileInWindow, uploadFileFile } from './files'
import { vl } from './vl'

let sent: { url: string; call: RequestInit }[]
let answer: () => Response
let opened: string[]

beforeEach(() => {
  sent = []
  opened = []
  answer = () => new Response('{"signedUrl":"https://org.test/signed/1"}')
  vi.stubGlobal('location', { origin: 'https://org.test', hostname: 'org.test' })
  vi.stubGlobal('navigator', { userAgent: 'Android', languages: [] })
  vi.stubGlobal('window', {
    open: (address: string) => {
      // Safari opens no tab after a request, only during the tap itself.
      if (sent.length) return null
      opened.push(address)
      const replace = (next: string) => opened.splice(-1, 1, next)
      return { location: { replace }, close: () => opened.pop() }
    },
  })
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) => {
    sent.push({ url, call })
    return answer()
  })
  vi.stubGlobal('document', { cookie: 'headertoken=a+b/=', documentElement: {} })
  localStorage.setItem('token', 'a+b/=')
  localStorage.setItem('jwtToken', 'J')
})
afterEach(() => {
  vi.unstubAllGlobals()
  vl.phoneApp = false
})

test("a file name stays one part of the address, and only the phone's address holds a token", () => {
  expect(getFileUrl(5, 'plan 1/2 #3.pdf')).toBe('files/5/plan%201%2F2%20%233.pdf')
  vl.phoneApp = true
  expect(getFileUrl(5, 'a.pdf')).toBe('https://org.test/files/5/a.pdf?headertoken=a%2Bb%2F%3D')
})

test.each<[string, boolean, number, string[]]>([
  ['a browser opens the file itself', false, 200, ['files/5/a.pdf']],
  ['a phone opens a signed address', true, 200, ['https://org.test/signed/1']],
  [
    'without a mobile API the phone uses the token',
    true,
    404,
    [expect.stringContaining('/files/5/a.pdf?headertoken=')],
  ],
  ['a failure opens nothing', true, 500, []],
])('%s', async (_, phoneApp, status, addresses) => {
  vl.phoneApp = phoneApp
  if (status !== 200) answer = () => new Response('{}', { status })
  expect(await openFileInWindow(7, 5, 'a.pdf')).toBe(addresses.length > 0)
  expect(opened).toEqual(addresses)
})

test("the phone's browser saves a file that it can't show, and leaves no empty tab", async () => {
  vl.phoneApp = true
  const link = { href: '', target: '', click: vi.fn<() => void>() }
  vi.stubGlobal('document', { createElement: () => link })
  expect(await openFileInWindow(7, 5, 'Plan 1.2.docx')).toBe(true)
  expect([link.href, link.click.mock.calls.length, opened]).toEqual(['https://org.test/signed/1', 1, []])
  // The address may be another host's, which may show the file after all.
  expect(link.target).toBe('_blank')
})

test.each<[string, boolean, string, string, RegExp]>([
  ['a browser', false, 'Chrome', '', /^clients\/5\/image\.png$/],
  ['a phone at its own origin', true, 'Android', '', /^https:\/\/org\.test\/clients\/5\/image\.png$/],
  ['a phone elsewhere', true, 'Android', 'https://care.test', /^blob:/],
  ['an iPhone at its own origin', true, 'iPhone', '', /^https:\/\/org\.test\/clients\/5\/image\.png$/],
  ['the shell on an iPhone', true, 'iPhone', '', /^blob:/],
])('the picture for %s', async (device, phoneApp, userAgent, root, source) => {
  vl.phoneApp = phoneApp
  vi.stubGlobal('navigator', { userAgent })
  if (device.startsWith('the shell')) vi.stubGlobal('window', { velmoraShell: {} })
  localStorage.setItem('vlBackend', root)
  const address = await loadImage('clients/5/image')
  expect(address).toMatch(source)
  URL.revokeObjectURL(address)
})

test.each([
  ['has been closed', () => '', 'error', /^blob:/],
  ['was left overnight', () => `headertoken=${btoa(`1/${Date.now() - 1000}/secret`)}`, 'error', /^blob:/],
  ['has been closed, but has kept them,', () => '', 'load', /clients\/5\/image\.png$/],
])(
  'pictures load although the browser %s and the page stays open',
  async (_case, getCookie, event, source) => {
    vi.stubGlobal('document', { cookie: getCookie() })
    vi.stubGlobal(
      'Image',
      class extends EventTarget {
        set src(_address: string) {
          queueMicrotask(() => this.dispatchEvent(new Event(event)))
        }
      },
    )
    for (const phoneApp of [false, true]) {
      vl.phoneApp = phoneApp
      const address = await loadImage('clients/5/image')
      expect(address).toMatch(source)
      URL.revokeObjectURL(address)
    }
  },
)

test('a new picture shows at once in place of the old one, also after a reload of the page', async () => {
  const addresses = [await loadImage('clients/7/imageThumb')]
  for (const minute of [1, 2]) {
    vi.setSystemTime(minute * 60_000)
    vi.resetModules()
    const page = await import('./files')
    await page.uploadFile(new File(['x'], 'a.png'), '7', 'clients/7')
    addresses.push(await page.loadImage('clients/7/imageThumb'))
  }
  vi.useRealTimers()
  expect(new Set(addresses).size).toBe(3)
  vi.resetModules()
  const reloaded = await import('./files')
  expect(await reloaded.loadImage('clients/7/imageThumb')).toBe(addresses[2])
})

test.each([
  [21_000_000, 'The file is too large. The limit is 20 MB.'],
  [0, 'The file is empty.'],
])('a file of %i bytes is not sent, and the user is told', async (size, line) => {
  const film = new File([new Uint8Array(size)], 'film.mp4')
  const failure = await uploadFileFile(film, { clientId: 7 }).catch((error: unknown) => error)
  expect([errorToastLines(failure), sent]).toEqual([[line], []])
})

test('an upload sends the record before the file, with the credentials of every request', async () => {
  vi.stubGlobal('document', { cookie: '' })
  const file = new File(['x'], 'a.pdf')
  await uploadFileFile(file, { clientId: 7 })
  const { url, call } = sent[0]!
  const parts = [...(call.body as FormData)] as [string, File][]
  expect(url).toBe('https://org.test/files')
  expect(call.headers).toMatchObject({ headertoken: 'a+b/=' })
  expect(parts.map(([name]) => name)).toEqual(['meta-data', 'file-data'])
  expect([parts[0]![1].type, await parts[0]![1].text()]).toEqual(['application/json', '{"clientId":7}'])
})
