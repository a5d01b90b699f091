import { beforeEach, expect, test } from 'vitest'
import { setTime } from '../../src/common/clock'
import type { Backend } from '../backend'
import { demoCatalogues } from '../demo/catalogues'
import { addClients } from '../demo/clients'
import { Demo } from '../demo/Demo'
import { carerId, demoPeople } from '../demo/people'
import { demoSettings } from '../demo/settings'
import { noon, testBackend } from '../backend.fixture'

const demoClients = (backend: Backend) => addClients(new Demo(backend))

let organisation: ReturnType<typeof testBackend>

beforeEach(() => {
  organisation = testBackend({}, [demoSettings, demoCatalogues, demoPeople, demoClients])
})

test('the diary comes in pages, newest first, and includes messages in which the client is tagged', async () => {
  const carer = await organisation.as('carer1')
  const write = (value: string, minute: number, more = {}) =>
    carer('POST', 'messages', { value, timestamp: noon - minute * 60_000, client_id: 1, user_id: 3, ...more })
  for (let minute = 1; minute <= 5; minute++) await write(`M${minute}`, minute)
  await write('Tagged', 0, { client_id: 2, taggedClients: ['1'] })
  await write('Other', 0, { client_id: 2 })

  const read = async (query: string) => {
    const { body } = await carer('GET', `messages/range/1/0/${noon + 1}?sort=timestamp&${query}`)
    return body.map(({ value }: { value: string }) => value)
  }
  expect(await read('page=0&limit=2')).toEqual(['Tagged', 'M1'])
  expect(await read('page=2&limit=2')).toEqual(['M4', 'M5'])
  expect(await read('page=3&limit=2')).toEqual([])
  expect(await read('page=1&limit=2&fromStart=true')).toEqual(['Tagged', 'M1', 'M2', 'M3'])
  expect(await read('')).toHaveLength(6)
})

test('contacts read only messages about their own clients, whoever is tagged', async () => {
  const [manager, relative] = [await organisation.as('manager'), await organisation.as('contact')]
  const write = (value: string, about: object) =>
    manager('POST', 'messages', { value, timestamp: noon, taggedClients: [1], ...about })
  await write('Your father fell', { client_id: 2 })
  await write('A neighbour fell', { client_id: 4 })
  await write('The carer is ill', { targetUser_id: carerId(1) })
  const { body } = await relative('GET', `messages/range/1/0/${noon + 1}?page=0&limit=10`)
  expect(body.map(({ value }: { value: string }) => value)).toEqual(['Your father fell'])
})

test('only the author changes a message', async () => {
  const [carer, other, admin] = await Promise.all(['carer1', 'manager', 'admin'].map(organisation.as))
  const { body: message } = await carer!('POST', 'messages', {
    value: 'Slept well',
    client_id: 1,
    user_id: 3,
  })
  expect(message).toMatchObject({ user_id: carerId(1) })
  expect((await other!('PUT', `messages/${message.id}`, { value: 'No' })).status).toBe(403)
  expect((await other!('DELETE', `messages/${message.id}`)).status).toBe(403)
  expect((await carer!('PUT', `messages/${message.id}`, { ...message, value: 'Woke once' })).body.value).toBe(
    'Woke once',
  )
  expect((await admin!('DELETE', `messages/${message.id}`)).status).toBe(200)
})

test('an accepted notification does not come back, and a notification is seen for one user only', async () => {
  const [carer, manager, coordinator] = await Promise.all(
    ['carer1', 'manager', 'coordinator'].map(organisation.as),
  )
  const emergency = { nurse_id: null, latitude: 0, longitude: 0, timestamp: noon }
  for (let count = 0; count < 3; count++) await carer!('POST', 'api/v1/emergencymessages', emergency)
  const list = async (ask = manager!, path = 'api/v2/notifications') =>
    (await ask('GET', path)).body.notifications
  const [first, second, third] = await list()
  expect(JSON.parse(first.noteDesc)).toEqual({ ...emergency, nurse_id: carerId(1) })

  await manager!('PUT', 'notifications/viewed', [{ id: first.id, revision: {} }])
  expect([(await list())[0].viewed, (await list(coordinator))[0].viewed]).toEqual([true, false])

  await carer!('PUT', `notifications/${first.id}`, { ...first, status: 'CAREROK' })
  expect((await carer!('PUT', `notifications/${first.id}`, { ...first, status: 'OK' })).status).toBe(403)
  await manager!('PUT', `notifications/${second.id}`, { ...second, status: 'OK', ackNote: '', ackUser: 99 })
  expect((await list()).map(({ id, status }: any) => [id, status])).toEqual([
    [first.id, 'CAREROK'],
    [third.id, 'PENDING'],
  ])
  const { body: accepted } = await manager!('PUT', `notifications/ack/EMERGENCY_MESSAGE/${noon + 60_000}`, [])
  expect(accepted.map(({ id, ackUser }: any) => [id, ackUser])).toEqual([
    [first.id, 3],
    [third.id, 3],
  ])
  expect(await list(manager, `api/v2/notifications/fromId/0`)).toEqual([])
})

test('the office hears once that a visit is late, and again if the next carer is late too', async () => {
  const manager = await organisation.as('manager')
  const times = { slotStartTime: noon - 16 * 60_000, slotEndTime: noon + 14 * 60_000 }
  const planned = { plannedStartTime: times.slotStartTime, plannedEndTime: times.slotEndTime }
  const { body: visit } = await manager('POST', 'api/v2/visits', {
    client_id: 9,
    nurse_id: carerId(1),
    ...planned,
    recurrenceInfo: times,
  })
  const late = async () => {
    organisation.backend.minute()
    organisation.backend.minute()
    const { body } = await manager('GET', 'api/v2/notifications')
    return body.notifications.filter(({ type }: { type: string }) => type === 'VISIT_LATE')
  }
  const first = { relatesToNurse: carerId(1), relatesToVisit: { ...planned, status: 'NOT_STARTED' } }
  expect(await late()).toMatchObject([first])
  await manager('PUT', 'api/v2/visits/allocate', { ...visit, nurse_id: carerId(2) })
  expect(await late()).toMatchObject([first, { relatesToNurse: carerId(2) }])
  // Both stay until somebody dismisses them.
  const carer = await organisation.as('carer2')
  const started = { ...visit, nurse_id: carerId(2), status: 'STARTED', actualStartTime: noon }
  expect((await carer('PUT', `visits/${visit.id}`, started)).body.status).toBe('STARTED')
  expect(await late()).toHaveLength(2)
})

test('the office hears that a carer has cancelled a visit, until the carer takes it back', async () => {
  const [manager, carer] = [await organisation.as('manager'), await organisation.as('carer1')]
  const recurrenceInfo = { slotStartTime: noon, slotEndTime: noon + 1_800_000 }
  const planned = { client_id: 9, nurse_id: carerId(1), recurrenceInfo }
  const { body: visit } = await manager('POST', 'api/v2/visits', planned)
  const heard: string[][] = []
  for (const [before, status] of [
    ['NOT_STARTED', 'CANCELLED'],
    ['CANCELLED', 'NOT_STARTED'],
  ]) {
    const changes = [{ mark: status, before: { status: before } }]
    await carer('PUT', `visits/${visit.id}`, { ...visit, status, changes, notify: true })
    const { notifications } = (await manager('GET', 'api/v2/notifications')).body
    heard.push(notifications.map(({ relatesToVisit }: any) => relatesToVisit.status))
  }
  expect(heard).toEqual([['CANCELLED'], ['NOT_STARTED']])
})

test('the news of a cancelled visit names its time, even if the office had released it', async () => {
  const [manager, carer] = [await organisation.as('manager'), await organisation.as('carer1')]
  const recurrenceInfo = { slotStartTime: noon, slotEndTime: noon + 1_800_000 }
  const planned = { client_id: 9, nurse_id: carerId(1), recurrenceInfo }
  const { body: visit } = await manager('POST', 'api/v2/visits', planned)
  await manager('PUT', `api/v2/visits/release/${visit.id}`, visit)
  await carer('PUT', `visits/${visit.id}`, { ...visit, status: 'CANCELLED', notify: true })
  const { notifications } = (await manager('GET', 'api/v2/notifications')).body
  const times = { plannedStartTime: noon, plannedEndTime: noon + 1_800_000 }
  expect(notifications).toMatchObject([{ type: 'VISIT_NOTE', relatesToVisit: times }])
})

test('the office hears once that a carer has started a visit somewhere else', async () => {
  const settings = organisation.backend.organisation
  const isChecked = { name: 'visitDistanceVerificationEnabled', type: 'boolean', value: 'true' }
  settings.save({ ...settings.record, properties: [isChecked] })
  const [manager, carer] = [await organisation.as('manager'), await organisation.as('carer1')]
  const recurrenceInfo = { slotStartTime: noon, slotEndTime: noon + 1_800_000 }
  const planned = { client_id: 9, nurse_id: carerId(1), recurrenceInfo }
  const { body: visit } = await manager('POST', 'api/v2/visits', planned)
  const visitLocation = { ...visit.visitLocation, startLocationLat: 60.17, startLocationLon: 24.94 }
  const started = { ...visit, status: 'STARTED', actualStartTime: noon, visitLocation }
  for (const notes of ['Slept', 'Slept well']) await carer('PUT', `visits/${visit.id}`, { ...started, notes })
  const { notifications } = (await manager('GET', 'api/v2/notifications')).body
  expect(notifications).toMatchObject([{ type: 'VISIT_CHECK_IN_LOCATION_WRONG' }])
})

test('the office hears of an expiring certification until its new date is stored', async () => {
  let manager = await organisation.as('manager')
  const days = (count: number) => noon + count * 24 * 3_600_000
  const save = (...expires: number[]) =>
    manager('PUT', `nurses/${carerId(1)}`, {
      certifications: expires.map((day) => ({ expires: day, certification: { id: 1 } })),
    })
  const heard = async () => {
    organisation.backend.minute()
    const { body } = await manager('GET', 'api/v2/notifications')
    const isMeant = ({ type, relatesToNurse }: { type: string; relatesToNurse: number }) =>
      type === 'CERTIFICATION_EXPIRING' && relatesToNurse === carerId(1)
    return body.notifications.filter(isMeant).length
  }
  await save(days(10))
  expect(await heard()).toBe(1)
  await save(days(12))
  expect(await heard()).toBe(1)
  // The old entry stays for the record.
  await save(days(12), days(400))
  expect(await heard()).toBe(0)
  // That was a mistake.
  await save(days(12))
  expect(await heard()).toBe(1)
  await manager('PUT', `nurses/${carerId(1)}`, { enabled: false })
  expect(await heard()).toBe(0)
  // It expires before the carer comes back.
  setTime(days(13))
  manager = await organisation.as('manager')
  expect(await heard()).toBe(0)
  await manager('PUT', `nurses/${carerId(1)}`, { enabled: true })
  expect(await heard()).toBe(1)
})

test('the office hears that a service is ending, until it is extended', async () => {
  const manager = await organisation.as('manager')
  const heard = async (serviceEndDate: string | null) => {
    await manager('PUT', 'clients/9', { clientServiceInformation: { serviceEndDate } })
    organisation.backend.minute()
    const { body } = await manager('GET', 'api/v2/notifications')
    const isMeant = ({ type, relatesToClient }: { type: string; relatesToClient: number }) =>
      type === 'SERVICE_ENDING' && relatesToClient === 9
    return body.notifications.filter(isMeant).length
  }
  const ends = ['2026-06-30', '2026-07-02', '2027-06-30', '2026-06-30', null]
  const told: number[] = []
  for (const end of ends) told.push(await heard(end))
  expect(told).toEqual([1, 1, 0, 1, 0])
})

/** A form as browsers send it. */
async function upload(record: object, file?: File) {
  const form = new FormData()
  form.append('meta-data', new Blob([JSON.stringify(record)], { type: 'application/json' }))
  if (file) form.append('file-data', file)
  const sent = new Request('http://form', { method: 'POST', body: form })
  return [
    Buffer.from(await sent.arrayBuffer()),
    { 'content-type': sent.headers.get('content-type')! },
  ] as const
}

test('carers see only the files that are meant for them, and no file is ever shown as a web page', async () => {
  const [carer, manager] = await Promise.all(['carer1', 'manager'].map(organisation.as))
  const file = (name: string, type = 'text/plain') => new File(['<script>alert(1)</script>'], name, { type })
  const add = async (record: object, sent?: File) =>
    manager!('POST', 'files', ...(await upload(record, sent)))
  const record = { clientId: 1, viewId: 'ClientViewService' }
  const { body: open } = await add({ ...record, visibleForCarer: true }, file('Käyttö/ohje #1.txt'))
  const { body: closed } = await add(record, file('Office.txt'))
  expect((await add(record, file('page.html', 'text/html'))).body).toEqual({
    errors: { 3006: { params: { mimeType: 'text/html' } } },
  })
  expect(Object.keys((await add(record)).body.errors)).toEqual(['3007'])

  expect((await carer!('GET', 'files/forClient/1')).body.map(({ id }: { id: number }) => id)).toEqual([
    open.id,
  ])
  expect((await manager!('GET', 'files/forClient/1')).body).toHaveLength(2)
  expect((await carer!('GET', `files/${closed.id}/Office.txt`)).status).toBe(403)
  const shown = await carer!('GET', `files/${open.id}/${encodeURIComponent(open.name)}`)
  expect(shown.body).toBe('<script>alert(1)</script>')
  expect(shown.headers).toMatchObject({
    'content-type': 'application/octet-stream',
    'x-content-type-options': 'nosniff',
  })
  expect(shown.headers['content-disposition']).toMatch(/^attachment/)

  const { body: ofColleague } = await add(
    { nurseId: carerId(2), visibleForCarer: true },
    file('Contract.txt'),
  )
  expect((await carer!('GET', `files/forUser/${carerId(2)}`)).body).toEqual([])
  expect((await carer!('GET', `files/${ofColleague.id}/Contract.txt`)).status).toBe(403)
  const { body: own } = await add({ nurseId: carerId(1), visibleForCarer: true }, file('Contract.txt'))
  expect((await carer!('GET', `files/${own.id}/Contract.txt`)).status).toBe(200)

  const { body: signed } = await carer!('GET', `mobile-api/clients/1/files/${open.id}`)
  const address = signed.signedUrl.replace(/^http:\/\/[^/]+\//, '')
  expect((await organisation.ask('GET', address)).status).toBe(200)
  expect(
    (await organisation.ask('GET', address.replace(`files/${open.id}`, `files/${closed.id}`))).status,
  ).toBe(401)
})

test('an SMS goes to all its receivers or to none', async () => {
  const manager = await organisation.as('manager')
  const send = (content: string, ...receivers: number[]) =>
    manager(
      'POST',
      'message',
      new URLSearchParams([
        ['content', content],
        ...receivers.map((id) => ['recipients[]', String(id)]),
      ]).toString(),
    )
  const { people, outbox } = organisation.backend
  expect((await send('Hello', carerId(1), 999)).status).toBe(400)
  expect((await send('Hello', carerId(1), people.find('carer.archived')!.id)).status).toBe(400)
  expect((await send(' ', carerId(1))).status).toBe(400)
  expect((await send('Hello')).status).toBe(400)
  expect(outbox.latest(9)).toEqual([])
  expect(await send('Hello', carerId(1), carerId(2))).toMatchObject({ status: 200, body: {} })
  expect(outbox.latest(9)).toHaveLength(2)
})

test('the access log takes names from the ids and the session, whatever is sent', async () => {
  const read = {
    operation: 'READ',
    usage: 'PATIENT_CARE',
    category: 'ALL',
    timestamp: noon,
    client: { clientId: 1, name: null, teamName: null },
    user: { userId: 3, name: 'Somebody else', username: 'manager' },
  }
  const { clients, people, teamMembers } = organisation.backend
  teamMembers.setTeams('client', 1, [2, 1])
  const [carer, admin] = await Promise.all(['carer1', 'admin'].map(organisation.as))
  for (let count = 0; count < 2; count++) await carer!('POST', 'api/v1/audit/client', read)
  const { body } = await admin!('GET', 'api/v1/audit/client?clientId=1')
  const [client, reader] = [clients.table.get(1)!, people.user(carerId(1))!]
  const entry = {
    client: {
      clientId: 1,
      name: `${client.lastname} ${client.firstnames}`,
      teamName: expect.stringMatching(/^\w.*, \w/),
    },
    user: { userId: carerId(1), name: `${reader.lastname} ${reader.firstnames}`, username: 'carer1' },
  }
  expect(body).toMatchObject([entry, entry])
  const unknown = { ...read, client: { clientId: 999 } }
  expect((await carer!('POST', 'api/v1/audit/client', unknown)).status).toBe(404)
  expect((await carer!('GET', 'api/v1/audit/client')).status).toBe(403)
})
