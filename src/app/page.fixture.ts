import { vi } from 'vitest'

/** What a page has and Node.js lacks: an address with its history, and events. For tests of the whole app. */
export function makePage(fragment = '') {
  const addresses = [`https://app.example/#${fragment}`]
  const location = {
    origin: 'https://app.example',
    hostname: 'app.example',
    pathname: '/',
    search: '',
    reload: vi.fn<() => void>(),
    get href() {
      return addresses.at(-1)!
    },
  }
  const go = (address: string) => new URL(address, location.origin).href
  const history = {
    state: null,
    pushState: (_state: unknown, _title: string, address: string) => void addresses.push(go(address)),
    replaceState: (_state: unknown, _title: string, address: string) =>
      void addresses.splice(-1, 1, go(address)),
    back: vi.fn<() => void>(),
  }
  const document = Object.assign(new EventTarget(), { cookie: '', title: '', documentElement: {} })
  const window = Object.assign(new EventTarget(), { velmoraShell: {} })
  const navigator = { languages: ['en'], userAgent: '' }
  for (const [name, value] of Object.entries({ location, history, document, window, navigator }))
    vi.stubGlobal(name, value)
  return { location, history, document, addresses }
}
