import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setClock } from '../common/clock'
import { vent } from '../common/events'
import { setSessionRefused } from '../common/session'
import { setTenantSettings } from '../common/tenantSettings.fixture'
import { PouchSaveManager } from './PouchSaveManager'
import { settle, TestClock, openMemoryDevice } from './device.fixture'

interface Sent {
  method: string
  url: string
  body: Record<string, unknown>
}

let clock: TestClock
let sent: Sent[]
let network: 'on' | 'off' | 'lost answers' | 'proxy page'

const visit = (id: number, values: object = {}) => ({
  id,
  url: () => `visits/${id}`,
  toJSON: () => ({ id, ...values }),
})

beforeEach(() => {
  openMemoryDevice()
  clock = new TestClock()
  sent = []
  network = 'on'
  localStorage.setItem('user', '{}')
  vi.stubGlobal('location', { origin: 'http://home' })
  vi.stubGlobal('fetch', async (url: string, { method, body }: { method: string; body: string }) => {
    if (network === 'off') throw new TypeError('Failed to fetch')
    sent.push({ method, url, body: JSON.parse(body) })
    if (network === 'lost answers') throw new TypeError('Connection lost')
    return new Response(network === 'proxy page' ? '<html>' : '{}', { status: 200 })
  })
})

afterEach(() => {
  setClock()
  setTenantSettings({})
  vent.clear()
  setSessionRefused(false)
  vi.unstubAllGlobals()
})

test('a save made offline counts as done, survives failures and is sent once, with the newest state', async () => {
  network = 'off'
  const queue = new PouchSaveManager()
  const ended = vi.fn<() => void>()
  vent.on('cache:save:stop:visits/5', ended)
  // Entry numbers pass from 9 to 10, and the clock is set back in between.
  for (let step = 1; step <= 12; step++) {
    await queue.saveMe(visit(5, { notes: `step ${step}`, notify: step === 3 }))
    clock.offset -= 1000
  }
  expect(await queue.isInSaveQueue('visits/5')).toBe(true)
  network = 'proxy page'
  await clock.pass(90_000)
  expect(await queue.isInSaveQueue('visits/5')).toBe(true)
  expect(ended).not.toHaveBeenCalled()
  sent = []
  network = 'on'
  await clock.pass(90_000)
  expect(sent).toEqual([
    { method: 'PUT', url: 'http://home/visits/5', body: { id: 5, notes: 'step 12', notify: true } },
  ])
  expect(ended).toHaveBeenCalledOnce()
  expect(await queue.isInSaveQueue('visits/5')).toBe(false)
  expect(queue.state()).toBe('IDLE')
})

test('waiting saves are sent soon after the network is back, but not again and again while they fail', async () => {
  network = 'off'
  const queue = new PouchSaveManager()
  await queue.saveMe(visit(5))
  await clock.pass(1000)
  network = 'lost answers'
  for (let second = 0; second < 60; second++) {
    vent.fire('network:back')
    await clock.pass(1000)
  }
  expect(sent.length).toBeGreaterThan(2)
  expect(sent.length).toBeLessThan(7)
  sent = []
  network = 'on'
  vent.fire('network:back')
  await clock.pass(10_000)
  expect(sent.map(({ url }) => url)).toEqual(['http://home/visits/5'])
})

test('a save that fails is sent again after the time set by the organisation, even if another has arrived', async () => {
  setTenantSettings({ properties: { mobileSaveQueueInterval: '30' } })
  const queue = new PouchSaveManager()
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...call: Parameters<typeof fetch>) => {
    if (call[0] === 'http://home/visits/5' && !sent.length) throw new TypeError('Failed to fetch')
    return fetch(...call)
  })
  await Promise.all([queue.saveMe(visit(5)), queue.saveMe(visit(6))])
  await clock.pass(1000)
  expect(await queue.isInSaveQueue('visits/5')).toBe(true)
  await clock.pass(28_000)
  expect(sent).toHaveLength(1)
  await clock.pass(2000)
  expect(sent.map(({ url }) => url)).toEqual(['http://home/visits/6', 'http://home/visits/5'])
})

test('new records with different hashes are all sent, and simultaneous saves get different numbers', async () => {
  const queue = new PouchSaveManager()
  const note = (hash: string) => ({
    id: null,
    url: () => 'notes',
    toJSON: () => ({ id: null, hash }),
    getCacheHash: () => hash,
  })
  const ids = await Promise.all(['a', 'b', 'b', 'c'].map((hash) => queue.saveMe(note(hash))))
  expect(new Set(ids).size).toBe(4)
  await settle()
  await clock.pass(90_000)
  expect(new Set(sent.map(({ body }) => body.hash))).toEqual(new Set(['a', 'b', 'c']))
})

test('entries are only sent to the organisation that they were written for', async () => {
  network = 'off'
  const queue = new PouchSaveManager()
  await queue.saveMe(visit(5))
  await settle()
  vi.stubGlobal('location', { origin: 'http://other' })
  network = 'on'
  await clock.pass(90_000)
  expect(sent).toEqual([])
  expect(await queue.isInSaveQueue('visits/5')).toBe(false)
  vi.stubGlobal('location', { origin: 'http://home' })
  vent.fire('login')
  await settle()
  expect(sent.map(({ url }) => url)).toEqual(['http://home/visits/5'])
})

test('nothing is sent while nobody is signed in or the session is refused', async () => {
  const queue = new PouchSaveManager()
  localStorage.removeItem('user')
  await queue.saveMe(visit(5))
  await clock.pass(200_000)
  localStorage.setItem('user', '{}')
  setSessionRefused(true)
  await clock.pass(200_000)
  expect(sent).toEqual([])
  setSessionRefused(false)
  vent.fire('login:onlineRestored')
  await settle()
  expect(sent).toHaveLength(1)
})

test.each(['when the next one is saved', 'when the queue is read', 'after a restart'])(
  'waiting saves return if a full disk has made the browser empty its store: %s',
  async (moment) => {
    network = 'off'
    const phone = openMemoryDevice()
    let queue = new PouchSaveManager()
    for (const id of [5, 6]) await queue.saveMe(visit(id))
    phone.setFull(true)
    await expect(queue.saveMe(visit(7))).rejects.toThrow('No room')
    // The next opening finds an empty store.
    openMemoryDevice()
    if (moment === 'after a restart') queue = new PouchSaveManager()
    if (moment === 'when the next one is saved') await queue.saveMe(visit(6, { notes: 'Slept well' }))
    expect([...(await queue.queuedSaves()).keys()]).toEqual(['visits/5', 'visits/6'])

    network = 'on'
    await clock.pass(90_000)
    expect(sent.map(({ url }) => url)).toEqual(['http://home/visits/5', 'http://home/visits/6'])
    openMemoryDevice()
    expect((await new PouchSaveManager().queuedSaves()).size).toBe(0)
  },
)

test('waiting saves return from an emptied store even if a sign-in has cleared local storage since', async () => {
  network = 'off'
  await new PouchSaveManager().saveMe(visit(5))
  localStorage.clear()
  localStorage.setItem('user', '{}')
  vent.fire('login')
  await settle()
  openMemoryDevice()
  expect([...(await new PouchSaveManager().queuedSaves()).keys()]).toEqual(['visits/5'])
})

test('a save that another tab has sent does not return when the browser empties the store', async () => {
  const phone = openMemoryDevice()
  const [first, second] = [new PouchSaveManager(), new PouchSaveManager()]
  await first.saveMe(visit(5))
  expect((await second.queuedSaves()).size).toBe(1)
  await clock.pass(1000)
  expect(sent).toHaveLength(1)
  phone.breakStore(false)
  openMemoryDevice()
  expect((await second.queuedSaves()).size).toBe(0)
})

test('a save that was sent while the disk was full does not return when the browser empties the store', async () => {
  const phone = openMemoryDevice()
  const queue = new PouchSaveManager()
  await queue.saveMe(visit(5))
  phone.setFull(true)
  await clock.pass(1000)
  expect(sent).toHaveLength(1)
  // It is still in the store, and the phone reads it there before it can remove it.
  phone.setFull(false)
  expect((await queue.queuedSaves()).size).toBe(1)
  openMemoryDevice()
  expect((await new PouchSaveManager().queuedSaves()).size).toBe(0)
})

test('copies of many waiting saves leave room in local storage for a sign-in', async () => {
  network = 'off'
  const phone = openMemoryDevice()
  const queue = new PouchSaveManager()
  const signature = 'x'.repeat(40_000)
  for (let id = 1; id <= 150; id++) await queue.saveMe(visit(id, { signature }))
  phone.setFull(true)
  await expect(queue.saveMe(visit(151))).rejects.toThrow('No room')
  const lengths = Array.from(
    { length: localStorage.length },
    (_, index) => localStorage.getItem(localStorage.key(index)!)!.length,
  )
  expect(lengths.reduce((sum, length) => sum + length)).toBeLessThan(2_500_000)
})

test('a second tab waits while the first one sends, so that no older save arrives after its own', async () => {
  const [first, second] = [new PouchSaveManager(), new PouchSaveManager()]
  const { fetch } = globalThis
  let arrive = () => undefined as void
  const slow = new Promise<void>((resolve) => (arrive = resolve))
  vi.stubGlobal('fetch', async (...call: Parameters<typeof fetch>) => {
    if (call[1]?.body?.toString().includes('older')) await slow
    return fetch(...call)
  })
  await first.saveMe(visit(5, { notes: 'older' }))
  await clock.pass(1000)
  await second.saveMe(visit(5, { notes: 'newer' }))
  await clock.pass(1000)
  arrive()
  await settle()
  expect(sent.map(({ body }) => body.notes)).toEqual(['older', 'newer'])
})

test('two tabs that save at the same moment lose neither save', async () => {
  const tabs = [new PouchSaveManager(), new PouchSaveManager()]
  const ids = await Promise.all([1, 2, 3, 4].map((id) => tabs[id % 2]!.saveMe(visit(id))))
  expect(new Set(ids).size).toBe(4)
  expect((await tabs[0]!.queuedSaves()).size).toBe(4)
})
