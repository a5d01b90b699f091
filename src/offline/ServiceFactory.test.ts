import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TIME_HOUR } from '../common/constants'
import { TestBackEnd } from './backEnd.fixture'
import { settle } from './device.fixture'
import { startPhone } from './phone.fixture'

/** The catalogue of the back end. */
let services: { id: number; nameEN: string }[]
let requests: string[]
let isOnline: boolean

async function start(device?: { device: string; clock: { time: number } }) {
  const phone = await startPhone(new TestBackEnd(), { device: device?.device, time: device?.clock.time })
  vi.stubGlobal('fetch', async (url: string) => {
    if (!isOnline) throw new TypeError('Failed to fetch')
    // The network never answers before the device's own storage.
    await new Promise((resolve) => setImmediate(resolve))
    const [, id] = /services\/?(\d*)/.exec(url)!
    requests.push(`services/${id}`)
    // The back end still knows a service that has left the catalogue.
    return Response.json(id ? { id: Number(id), nameEN: 'Old' } : services)
  })
  return { ...phone, ...(await import('./ServiceFactory')) }
}

beforeEach(() => {
  services = [
    { id: 1, nameEN: 'Wash' },
    { id: 2, nameEN: 'Blood pressure' },
  ]
  requests = []
  isOnline = true
})
afterEach(() => vi.unstubAllGlobals())

test('the catalogue comes from the cache, and is refreshed in the background after four hours', async () => {
  const first = await start()
  const [catalogue] = await Promise.all([first.getServices(), first.getServices(), first.getService(1)])
  expect(catalogue.map((service) => service.get('nameEN'))).toEqual(['Blood pressure', 'Wash'])
  expect(requests).toEqual(['services/'])
  await first.clock.pass(4 * TIME_HOUR - 1000)
  first.kill()

  isOnline = false
  const phone = await start(first)
  expect((await phone.getServices()).length).toBe(2)
  await phone.clock.pass(2000)
  expect((await phone.getServices()).length).toBe(2)
  expect(requests).toEqual(['services/'])

  isOnline = true
  services = [{ id: 1, nameEN: 'Shower' }]
  expect((await phone.getServices()).length).toBe(2)
  await settle()
  await phone.clock.pass(5000)
  const fresh = await phone.getServices()
  expect(fresh.map((service) => service.get('nameEN'))).toEqual(['Shower'])
  expect(requests).toEqual(['services/', 'services/'])
  expect((await phone.getService(2))?.get('nameEN')).toBe('Old')
  expect(requests.at(-1)).toBe('services/2')
})

test('a catalogue requested by an earlier session does not reach the next one', async () => {
  const phone = await start()
  let answer = () => undefined as void
  vi.stubGlobal('fetch', () => new Promise((resolve) => (answer = () => resolve(Response.json(services)))))
  const asked = phone.getServices().catch(() => null)
  await settle()
  phone.handOverTo(7, 'http://other')
  await settle()
  answer()
  await asked
  await phone.clock.pass(5000)
  expect(await phone.pouchManager.copies('services/')).toEqual([])
})
