import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TIME_MINUTE } from '../common/constants'
import type { ClientRecord, CustomerNoteRecord } from '../model/client/ClientRecord'
import { TestBackEnd } from './backEnd.fixture'
import { settle } from './device.fixture'
import { startPhone, type TestPhone } from './phone.fixture'

let client: Partial<ClientRecord>
let requests: string[]
let isOnline: boolean
let phone: TestPhone & typeof import('./ClientFactory')
let Note: typeof import('../model/client/Note').Note

const note = (values: Partial<CustomerNoteRecord>) => ({ clientId: 12, createdAt: 1000, ...values }) as never

async function start(options = {}) {
  const started = await startPhone(new TestBackEnd(), options)
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    if (!isOnline) throw new TypeError('Failed to fetch')
    requests.push(`${method} ${url.replace('http://home/', '').split('?')[0]} ${String(body ?? '')}`.trim())
    return Response.json(method === 'GET' ? client : {})
  })
  phone = { ...started, ...(await import('./ClientFactory')) }
  Note = (await import('../model/client/Note')).Note
}

beforeEach(async () => {
  client = { id: 12, lastname: 'Aalto', customerNotes: [note({ id: 1, note: 'Has a dog' })] }
  requests = []
  isOnline = true
  await start()
})
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['without a setting', {}, 61],
  ['with a setting', { clientCacheValidityTime: '30' }, 31],
])('%s, an old copy is available at once and refreshed in place', async (_, properties, age) => {
  await start({ properties })
  const [first, again] = await Promise.all([phone.getClient(12), phone.getClient(12)])
  expect(again).toBe(first)
  await phone.clock.pass((age - 2) * TIME_MINUTE)
  await phone.getClient(12)
  await settle()
  expect(requests).toEqual(['GET clients/12'])
  isOnline = false
  await phone.clock.pass(2 * TIME_MINUTE)
  phone.kill()
  await start({ properties, device: phone.device, time: phone.clock.time })

  client.lastname = 'Virtanen'
  const cached = await phone.getClient(12)
  await settle()
  expect(cached.get('lastname')).toBe('Aalto')
  isOnline = true
  expect(await phone.getClient(12)).toBe(cached)
  await settle()
  expect(cached.get('lastname')).toBe('Virtanen')
  expect(requests).toHaveLength(2)
})

test('a fetched client does not undo note changes that are still waiting', async () => {
  // The same text was pinned and dismissed before.
  client.customerNotes!.push(note({ id: 2, note: 'Allergic to nuts', createdAt: 500, dismissedBy: 3 }))
  const shown = await phone.getClient(12)
  await settle()
  isOnline = false
  const added = new Note(note({ id: null, note: 'Allergic to nuts' }))
  const notes = shown.getNotes()
  notes.add(added)
  shown.setNotes(notes)
  await phone.addNote(added, shown)
  await phone.dismissNote(shown.getNotes().get(1)!, shown)
  await expect(phone.dismissNote(added, shown)).rejects.toThrow('not on the back end yet')
  await phone.clock.pass(61 * TIME_MINUTE)

  isOnline = true
  await phone.getClient(12)
  await settle()
  const pinned = shown.getNotes().filter((one) => !one.isDismissed())
  expect(pinned.map((one) => one.get('note'))).toEqual(['Allergic to nuts'])
  await phone.clock.pass(2 * TIME_MINUTE)
  const [post, put] = requests.filter((sent) => !sent.startsWith('GET')).toSorted()
  expect(post).toMatch(/^POST api.v1.clientnotes.addNewNote .*Allergic/)
  expect(put).toMatch(/^PUT api.v1.clientnotes.dismissNote.1 .*"nurseId":7/)
})

test('a client requested by an earlier session does not reach the next one', async () => {
  let answer = () => undefined as void
  vi.stubGlobal('fetch', () => new Promise((resolve) => (answer = () => resolve(Response.json(client)))))
  const asked = phone.getClient(12).catch(() => null)
  await settle()
  phone.handOverTo(7, 'http://other')
  await settle()
  answer()
  await asked
  client = { id: 12, lastname: 'Korhonen' }
  vi.stubGlobal('fetch', async () => Response.json(client))
  expect((await phone.getClient(12)).get('lastname')).toBe('Korhonen')
})
