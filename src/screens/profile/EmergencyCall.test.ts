import { notifications } from '@mantine/notifications'
import { afterEach, expect, test, vi } from 'vitest'
import { settle } from '../../offline/device.fixture'
import { startPhone } from '../../offline/phone.fixture'

afterEach(() => vi.unstubAllGlobals())

async function open(fetch: (body: unknown, signal: AbortSignal) => Promise<Response>) {
  const phone = await startPhone({
    fetch: (_url, call) => fetch(JSON.parse(call.body as string), call.signal!),
  })
  const { EmergencyCall } = await import('./EmergencyCall')
  const call = new EmergencyCall()
  return { phone, call, leave: call.open() }
}

test('waits 4 seconds for a place, and sends the message once with the one found meanwhile', async () => {
  const bodies: unknown[] = []
  const { phone, call } = await open((body) => {
    bodies.push(body)
    return Promise.resolve(Response.json({ id: 1 }))
  })
  void call.sendEmergencyMsg()
  void call.sendEmergencyMsg()
  await phone.clock.pass(3900)
  expect([call.state, bodies]).toEqual(['sending', []])
  const { pageEvents } = await import('../../common/events')
  pageEvents.fire('geo:locationChanged', {
    coords: { latitude: 53.2, longitude: -9.1 },
  } as never)
  await phone.clock.pass(100)
  expect(call.state).toBe('sent')
  expect(bodies).toEqual([{ nurse_id: null, latitude: 53.2, longitude: -9.1, timestamp: phone.clock.time }])
})

test('counts as failed after 15 seconds without an answer, and can be sent again', async () => {
  const { phone, call } = await open(
    (_body, signal) =>
      new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(new Error('aborted')))),
  )
  void call.sendEmergencyMsg()
  await phone.clock.pass(18_900)
  expect(call.state).toBe('sending')
  await phone.clock.pass(200)
  await settle()
  expect(call.state).toBe('failed')
  void call.sendEmergencyMsg()
  expect(call.state).toBe('sending')
})

test('a carer who has left the screen hears that the call has failed', async () => {
  const { phone, call, leave } = await open(() => Promise.reject(new Error('No network')))
  const show = vi.spyOn(notifications, 'show')
  void call.sendEmergencyMsg()
  leave()
  await phone.clock.pass(4000)
  await settle()
  expect(call.state).toBe('failed')
  expect(show).toHaveBeenCalledOnce()
})

test('sends a known place at once', async () => {
  const bodies: unknown[] = []
  const { phone, call } = await open((body) => {
    bodies.push(body)
    return Promise.resolve(Response.json({ id: 1 }))
  })
  const coords = { latitude: 53.2, longitude: -9.1 }
  localStorage.setItem('lastLocation', JSON.stringify({ coords, timestamp: phone.clock.time - 14 * 60_000 }))
  call.open()
  await call.sendEmergencyMsg()
  expect(bodies).toEqual([{ nurse_id: null, ...coords, timestamp: phone.clock.time }])
})
