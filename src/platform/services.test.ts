import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
})

test('crash reports from a phone without network are sent once when it is back', async () => {
  vi.stubEnv('VITE_CRASH_REPORTS', 'https://reports.example.org')
  const page = new EventTarget()
  const sent: string[] = []
  const sendBeacon = (_address: string, body: string) => sent.push((JSON.parse(body) as Error).message) > 0
  const device = { onLine: false, sendBeacon }
  vi.stubGlobal('navigator', device)
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  vi.stubGlobal('location', { origin: 'https://velmora.example' })
  vi.resetModules()
  const [{ connectServices }, { trackError }] = await Promise.all([
    import('./services'),
    import('./crashReports'),
  ])

  connectServices('1.0', true)
  for (const message of ['first', 'second']) trackError(new Error(message))
  expect(sent).toEqual([])
  device.onLine = true
  for (let times = 0; times < 2; times++) page.dispatchEvent(new Event('online'))
  expect(sent).toEqual(['first', 'second'])
})
