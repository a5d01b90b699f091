import { beforeEach, expect, test } from 'vitest'
import { now, setTime } from '../../src/common/clock'
import { TIME_DAY } from '../../src/common/constants'
import type { Backend } from '../backend'
import { demoCatalogues } from '../demo/catalogues'
import { addClients } from '../demo/clients'
import { Demo } from '../demo/Demo'
import { addMedicationRegister } from '../demo/medicines'
import { carerId, demoPeople } from '../demo/people'
import { demoSettings } from '../demo/settings'
import { noon, testBackend } from '../backend.fixture'

const demoClients = (backend: Backend) => addClients(new Demo(backend))
const demoRegister = (backend: Backend) => addMedicationRegister(new Demo(backend))

let organisation: ReturnType<typeof testBackend>

beforeEach(() => {
  organisation = testBackend({}, [demoSettings, demoCatalogues, demoPeople, demoClients, demoRegister])
})

test('a pinned note that is sent late, twice and by another carer is stored once, under its writer', async () => {
  const note = {
    id: null,
    clientId: '8',
    note: 'Gloves are out',
    createdAt: '2026-06-17T06:30:00.123Z',
    nurseId: carerId(1),
  }
  const second = await organisation.as('carer2')
  const answers = [
    await second('POST', 'api/v1/clientnotes/addNewNote', note),
    await second('POST', 'api/v1/clientnotes/addNewNote', note),
  ]
  expect(answers[1]!.body).toEqual(answers[0]!.body)

  const manager = await organisation.as('manager')
  const notifications = async () => (await manager('GET', 'api/v2/notifications')).body.notifications
  expect(await notifications()).toMatchObject([
    { type: 'ADD_NOTE', relatesToClient: 8, relatesToNurse: carerId(1) },
  ])

  const path = `api/v1/clientnotes/dismissNote/${answers[0]!.body.id}`
  // The third carer's phone, on which the second one has signed in since.
  await second('PUT', path, { ...answers[0]!.body, nurseId: carerId(3) })
  expect((await manager('PUT', path, answers[0]!.body)).status).toBe(200)
  expect(await second('PUT', 'api/v1/clientnotes/dismissNote/999', note)).toMatchObject({
    status: 200,
    body: {},
  })

  const { body: client } = await manager('GET', 'clients/8')
  expect(client.customerNotes).toMatchObject([
    { createdBy: carerId(1), createdAt: Date.parse(note.createdAt), dismissedBy: carerId(3) },
  ])
  expect(await notifications()).toEqual([])
})

test('a new allergy never gets the id of a removed one, which open pages may still show', async () => {
  const manager = await organisation.as('manager')
  const put = async (allergies: object[]) => {
    setTime(now() + 1000)
    return (await manager('PUT', 'clients/9', { allergies })).body.allergies
  }
  const [nuts] = await put([{ nameEN: 'Nuts' }])
  await put([])
  const [eggs] = await put([{ nameEN: 'Eggs' }])
  expect(eggs).toMatchObject({ nameEN: 'Eggs' })
  expect(eggs.id).not.toBe(nuts.id)

  // Nor does a new ingredient of a medicine.
  const admin = await organisation.as('admin')
  const [entry] = (await admin('GET', 'api/v1/Medication')).body.results
  const saveWith = async (...names: string[]) => {
    setTime(now() + 1000)
    const ingredient = [...entry.ingredient, ...names.map((div) => ({ text: { div } }))]
    const { body } = await admin('PUT', `api/v1/Medication/${entry.id}`, { ...entry, ingredient })
    return body.result.ingredient.at(-1).id
  }
  expect(await saveWith('Codeine')).not.toBe(await saveWith('Caffeine'))
})

test("a client's dates follow the organisation's time zone, and missing fields keep their values", async () => {
  const manager = await organisation.as('manager')
  const { body: before } = await manager('GET', 'clients/9')
  const { body: client, status } = await manager('PUT', 'api/v2/clients/9', {
    dateOfBirth: '1940-02-29',
    clientServiceInformation: {
      serviceStartDate: '2026-03-29',
      serviceEndDate: '2026-10-25',
      defaultVisitType: { id: 2 },
    },
    teamsForClient: ['2'],
    email: null,
    customerNotes: [{ id: 1, note: 'not from here' }],
  })
  expect(status).toBe(200)
  expect(client).toMatchObject({
    firstnames: before.firstnames,
    dateOfBirth: Date.parse('1940-02-29T12:00+01:00'),
    email: '',
    teamsForClient: [2],
    customerNotes: [],
    clientServiceInformation: {
      serviceStartDate: Date.parse('2026-03-29T00:00Z'),
      serviceEndDate: Date.parse('2026-10-25T23:59:59.999Z'),
      defaultVisitTypeId: 2,
      defaultVisitType: { id: 2, removed: false },
    },
  })
  expect((await manager('GET', 'clients/9')).body).toEqual(client)
})

test("the office can correct what it has written about a client's service", async () => {
  const manager = await organisation.as('manager')
  const path = 'clients/serviceDescription/9/1'
  for (const description of ['Tea with milk', 'Tea without milk'])
    await manager('POST', path, { description })
  expect((await manager('GET', path)).body.description).toBe('Tea without milk')
})

test("a visit type that the office has created can be a client's default until it is deleted", async () => {
  const admin = await organisation.as('admin')
  const { visitType } = (await admin('POST', 'api/v1/visitType', { visitType: { nameEN: 'Cleaning' } })).body
  const usual = { id: visitType.id }
  await admin('PUT', 'clients/9', { clientServiceInformation: { defaultVisitType: usual } })
  const stored = async () =>
    (await admin('GET', 'clients/9')).body.clientServiceInformation.defaultVisitType as object
  expect(await stored()).toEqual({ ...usual, removed: false })
  await admin('DELETE', `api/v1/visitType/${visitType.id}`)
  expect(await stored()).toEqual({ ...usual, removed: true })
})

test.each([
  ['no name', 'PUT', 'clients/9', { lastname: ' ' }, 400, 2004],
  ['a day that no month has', 'PUT', 'clients/9', { dateOfBirth: '2001-02-30' }, 400, 2004],
  [
    'a service that ends before it starts',
    'PUT',
    'clients/9',
    { clientServiceInformation: { serviceStartDate: '2026-02-02', serviceEndDate: '2026-02-01' } },
    400,
    2004,
  ],
  ['a number for a list', 'PUT', 'clients/9', { services: 5 }, 400, 2004],
  ['an unknown client', 'PUT', 'clients/99', { lastname: 'X' }, 404, 2003],
  ['a prototype for a field', 'GET', 'clients/clientCustomData/9/constructor', undefined, 404, 2000],
  [
    'a user name that is taken',
    'POST',
    'contacts',
    { clientId: 9, firstnames: 'A', lastname: 'B', enabled: true, username: 'carer1' },
    400,
    3001,
  ],
  [
    'a third of a pill',
    'POST',
    'api/v1/medicines',
    { client_id: 9, name: 'X', medicationId: 1, morning: 0.3 },
    400,
    2004,
  ],
  [
    'an endless dose',
    'POST',
    'api/v1/medicines',
    { client_id: 9, name: 'X', medicationId: 1, morning: 1e300 },
    400,
    2004,
  ],
  [
    'a list for a dose',
    'POST',
    'api/v1/medicines',
    { client_id: 9, name: 'X', medicationId: 1, morning: [] },
    400,
    2004,
  ],
  ['a text without end', 'PUT', 'clients/9', { religion: 'x'.repeat(20_000) }, 400, 2004],
  [
    'a medicine by another name than the register',
    'POST',
    'api/v1/medicines',
    { client_id: 9, name: 'Codeine', medicationId: 24, morning: 1 },
    400,
    2004,
  ],
  [
    'a medicine that ends before it starts',
    'POST',
    'api/v1/medicines',
    { client_id: 9, name: 'X', medicationId: 1, started: '2026-02-02', ended: '2026-02-01' },
    400,
    2004,
  ],
] as const)('%s is refused', async (_name, method, path, body, status, code) => {
  const answer = await (await organisation.as('manager'))(method, path, body)
  expect([answer.status, Object.keys(answer.body.errors)]).toEqual([status, [String(code)]])
})

test('a contact can read only their own clients', async () => {
  const contact = await organisation.as('contact')
  const { body } = await contact('GET', 'clients/clientForContact/8')
  expect(body.map(({ id }: { id: number }) => id)).toEqual([1, 2])
  for (const path of [
    'clients/3',
    'clients',
    'clients/clientForContact/9',
    'clients/clientCustomData/1/orvelaId',
    'messages/range/3/0/1',
  ])
    expect([path, (await contact('GET', path)).status]).toEqual([path, 403])
  const sent = { ssnumber: '1234567T', unwantedNurses: [carerId(1)], clientAddress: { accessToHome: 'Key' } }
  const manager = await organisation.as('manager')
  await manager('PUT', 'clients/2', sent)
  const note = { clientId: 2, note: 'For carers and managers', createdAt: new Date(noon).toISOString() }
  await manager('POST', 'api/v1/clientnotes/addNewNote', note)
  const { body: own } = await contact('GET', 'clients/2')
  expect(own.lastname).toBeTruthy()
  expect(own).toMatchObject({ ssnumber: '', unwantedNurses: [], customerNotes: [] })
  expect([own.clientAddress.accessToHome, own.laboratoryData]).toEqual(['', undefined])
  expect(
    (await contact('PUT', 'contacts/8', { email: 'roisin@example.org', enabled: false })).body,
  ).toMatchObject({
    email: 'roisin@example.org',
    enabled: true,
  })
})

test('a daughter can be the contact of both parents, and be removed from only one', async () => {
  const manager = await organisation.as('manager')
  const contactsOf = async (client: number) =>
    (await manager('GET', `clients/${client}`)).body.contacts.map(({ id }: { id: number }) => id)
  const daughter = { clientId: 9, firstnames: 'Una', lastname: 'Ballynova', email: 'una@example.org' }
  const { body: made } = await manager('POST', 'contacts', daughter)
  expect((await manager('PUT', `contacts/${made.id}`, { clientId: 10 })).body.firstnames).toBe('Una')
  // The app has this contact from client 10. If the answer named another client, a later removal would affect that one.
  const { body: saved } = await manager('PUT', `contacts/${made.id}`, {
    phonenumbers: { phoneHome: '0201110000' },
  })
  expect([saved.phonenumbers.phoneHome, saved.clientId]).toEqual(['0201110000', undefined])
  expect([await contactsOf(9), await contactsOf(10)]).toEqual([[made.id], [made.id]])
  await manager('DELETE', `contacts/${made.id}?clientId=9`)
  expect([await contactsOf(9), await contactsOf(10)]).toEqual([[], [made.id]])
})

test('a contact can sign in with a password that they have set', async () => {
  const contact = await organisation.as('contact')
  await contact('PUT', 'contacts/8', { password: 'Valerian-28', clientId: 3 })
  expect((await organisation.login('contact', 'Valerian-28')).status).toBe(200)
  expect((await contact('GET', 'clients/3')).status).toBe(403)
})

test('an address keeps the id that it got when it was first saved', async () => {
  const manager = await organisation.as('manager')
  const save = async (id: number, addressRoad: string) =>
    (await manager('PUT', `clients/${id}`, { clientAddress: { addressRoad, id: 1 } })).body.clientAddress.id
  const [first, second] = [await save(9, '1 Mill Lane'), await save(10, '2 Mill Lane')]
  expect(first).toBeGreaterThan(1)
  expect(second).toBe(first + 1)
  expect(await save(9, '3 Mill Lane')).toBe(first)
})

test('only people who may change a record can set its picture', async () => {
  const send = async (username: string, path: string, content: string) => {
    const file =
      'Content-Disposition: form-data; name="file-data"; filename="a.gif"\r\nContent-Type: image/gif'
    const ask = await organisation.as(username)
    const form = `--x\r\n${file}\r\n\r\n${content}\r\n--x--\r\n`
    return ask('POST', `${path}/image`, form, { 'content-type': 'multipart/form-data; boundary=x' })
  }
  expect((await send('manager', 'clients/9', 'GIF89a')).body).toMatchObject({ id: 9, hasImage: true })
  const manager = await organisation.as('manager')
  const seen = await manager('GET', 'clients/9/image.png')
  expect([seen.status, seen.headers['content-type']]).toEqual([200, 'image/gif'])
  const again = { 'if-none-match': seen.headers.etag! }
  expect((await manager('GET', 'clients/9/image.png', undefined, again)).status).toBe(304)
  expect((await send('manager', 'clients/9', '<svg>')).body.errors).toHaveProperty('3006')
  // A few bytes can claim to be 16,448 × 16,448 pixels, for which each page that shows them would need a gigabyte.
  const huge = 'GIF89a@@@@\0\0\0,\0\0\0\0@@@@\0'
  expect((await send('manager', 'clients/9', huge)).body.errors).toHaveProperty('3010')
  // An administrator's picture can't be changed through the address for carers.
  const { body: admins } = await manager('GET', 'admins')
  for (const path of [`admins/${admins[0].id}`, `nurses/${admins[0].id}`])
    expect((await send('manager', path, 'GIF89a')).status).toBeGreaterThanOrEqual(400)
  expect((await send('carer1', `nurses/${carerId(2)}`, 'GIF89a')).status).toBe(403)
  expect((await send('carer1', `nurses/${carerId(1)}`, 'GIF89a')).body).toMatchObject({ hasImage: true })
})

test('medicines keep the version of the register that they were made from, and fields that are not known here', async () => {
  const manager = await organisation.as('manager')
  const admin = await organisation.as('admin')
  const { body: entry } = await manager('GET', 'api/v1/Medication/2')
  const { text, strength, meta } = entry.result
  const made = await manager('POST', 'api/v1/medicines', {
    client_id: 9,
    name: text.div,
    strength,
    medicationId: 2,
    medicationVersionId: meta.versionId,
    started: '2026-06-17',
    evening: '0.25',
    rate: 'Every x',
  })
  expect(made.body).toMatchObject({
    started: Date.parse('2026-06-17T00:00Z'),
    evening: 0.25,
    morning: null,
    rate: 'Every x',
  })

  for (const wrong of [{ rate: 'Hourly' }, { weeklyRules: { time: 'noon' } }, { other: 'x'.repeat(20_000) }])
    expect((await manager('PUT', `api/v1/medicines/${made.body.id}`, wrong)).status).toBe(400)
  const weeklyRules = { time: 'morning', weeklyTimes: { monday: 1.5 } }
  const changes = { rate: 'Weekly', interval: 2, weeklyRules, other: 'kept' }
  const { body: changed } = await manager('PUT', `api/v1/medicines/${made.body.id}`, {
    ...made.body,
    ...changes,
  })
  expect(changed).toMatchObject(changes)

  const { body: newer } = await admin('PUT', 'api/v1/Medication/2', { ...entry.result, strength: '10 mg' })
  expect(newer.result.meta.versionId).toBe(meta.versionId + 1)
  expect((await manager('GET', `api/v1/Medication/2/_history/${meta.versionId}`)).body).toEqual(entry)

  await manager('DELETE', `api/v1/medicines/${made.body.id}`)
  expect((await manager('GET', 'clients/9')).body.medicines).toEqual([])
  expect((await manager('GET', 'api/v1/medicines/medicinesForClient/9')).body).toEqual([])
})

test('visits after the end of the service lose their carers', async () => {
  const manager = await organisation.as('manager')
  const visit = (after: number) => ({
    client_id: 9,
    nurse_id: carerId(1),
    plannedStartTime: noon + after * TIME_DAY,
    plannedEndTime: noon + after * TIME_DAY + 1_800_000,
    recurrenceInfo: {
      slotStartTime: noon + after * TIME_DAY,
      slotEndTime: noon + after * TIME_DAY + 1_800_000,
      duration: 30,
    },
  })
  const { body: within } = await manager('POST', 'api/v2/visits', visit(1))
  const { body: beyond } = await manager('POST', 'api/v2/visits', visit(4))
  const clientServiceInformation = { serviceEndDate: '2026-06-19' }
  await manager('PUT', 'api/v2/clients/releaseAllocatedVisits/9', { clientServiceInformation })
  const carers = await Promise.all([within, beyond].map(({ id }) => manager('GET', `visits/${id}`)))
  expect(carers.map(({ body }) => body.nurse_id)).toEqual([carerId(1), null])
})
