import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const page = new EventTarget()
let sent: Record<string, unknown>[]
let device: { onLine: boolean }

/** Starts the app with these services. */
async function connect(services: Record<string, string>, getWho = () => ({})) {
  for (const [name, address] of Object.entries(services)) vi.stubEnv(name, address)
  vi.resetModules()
  const { connectServices } = await import('./services')
  connectServices('1.0', true, getWho)
  return { ...(await import('./crashReports')), ...(await import('./analytics')) }
}

beforeEach(() => {
  sent = []
  const sendBeacon = (_address: string, body: string) =>
    sent.push(JSON.parse(body) as Record<string, unknown>) > 0
  device = Object.assign({ onLine: true }, { sendBeacon })
  vi.stubGlobal('navigator', device)
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  vi.stubGlobal('location', { origin: 'https://velmora.example' })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
})

test('crash reports from a phone without network are sent once when it is back', async () => {
  const { trackError } = await connect({ VITE_CRASH_REPORTS: 'https://reports.example.org' })
  device.onLine = false
  for (const message of ['first', 'second']) trackError(new Error(message))
  expect(sent).toEqual([])
  device.onLine = true
  for (let times = 0; times < 2; times++) page.dispatchEvent(new Event('online'))
  expect(sent.map(({ message }) => message)).toEqual(['first', 'second'])
})

test('each usage report says who uses the app at that moment', async () => {
  let user: number | null = null
  const { track, trackPage } = await connect({ VITE_USAGE: 'https://usage.example.org' }, () => ({ user }))
  trackPage('#rp')
  user = 5
  track('visits', 'visit_assigned')
  expect(sent).toMatchObject([
    { user: null, page: 'rp' },
    { user: 5, category: 'visits', action: 'visit_assigned' },
  ])
})
