import { beforeEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { setClock } from '../../common/clock'
import { reqres } from '../../common/events'
import { vl } from '../../common/vl'
import type { MedicineRecord } from '../medicine/MedicineRecord'
import { ServiceCollection } from '../service/ServiceCollection'
import { Client } from './Client'
import { ClientCollection } from './ClientCollection'
import { ClientCondition } from './ClientCondition'
import type { ClientRecord, CustomerNoteRecord } from './ClientRecord'
import { ClientService } from './ClientService'

const at = (time: string) => new Date(time).getTime()
const utc = (day: string) => Date.parse(`${day}T00:00Z`)

beforeEach(() => {
  setClock({ now: () => at('2024-05-15T23:30'), setTimeout: () => 0, clearTimeout: () => undefined })
  setTenantSettings({ country: 'FI' })
  vl.serviceCollection = new ServiceCollection([
    { id: 1, nameEN: 'Washing' },
    { id: 2, nameEN: 'Cooking' },
    { id: 3, nameEN: 'Medication' },
  ])
})

const named = { firstnames: 'Impi', lastname: 'Äyräspuro' }
const serviceTimes = (serviceStartDate: unknown, serviceEndDate: unknown) =>
  ({ serviceStartDate, serviceEndDate }) as ClientRecord['clientServiceInformation']

test.each([
  ['a missing name', { firstnames: '' }, ['firstnames']],
  [
    'a Finnish post code that is too short',
    { clientAddress: { addressPostalCode: '1234' } },
    ['clientAddress.addressPostalCode'],
  ],
  ['a post code with spaces around it', { clientAddress: { addressPostalCode: ' 00100 ' } }, []],
  [
    'a service that ends when it starts',
    { clientServiceInformation: serviceTimes('2024-05-01', '2024-05-01') },
    ['dateErrorContainer'],
  ],
  ['a single day', { clientServiceInformation: serviceTimes(at('2024-05-01'), at('2024-05-01T23:59')) }, []],
  [
    'a date that doesn’t exist',
    { clientServiceInformation: serviceTimes('2024-02-31', null) },
    ['clientServiceInformation.serviceStartDate'],
  ],
])('validation handles %s', (_, values, faults) => {
  const client = new Client({ id: 1, ...named, ...values } as Partial<ClientRecord>)
  expect(Object.keys(client.validate()?.messages ?? {})).toEqual(faults)
})

test('a client needs the required custom fields of clients, not those of carers', () => {
  const definition = { key: 'diet', required: true, c1: 'Diet' }
  setTenantSettings({ clientCustom1Model: [definition], nurseCustom1Model: [{ ...definition, key: 'car' }] })
  const client = new Client(named)
  expect(client.validate()).toBeUndefined()
  client.requireCustomFields(true)
  expect(Object.keys(client.validate()!.messages)).toEqual(['custom1.diet.c1'])
})

test.each([
  ['bed-1 ', 'bed-1'],
  [' ', null],
  [null, null],
])('a sensor id typed as "%s" is read as %s', (c1, feed) => {
  const entry = { key: 'sensorFeedId', c1, c2: null, c3: null, t1: null }
  expect(new Client({ custom1: { sensorFeedId: entry } }).getSensorFeed()).toBe(feed)
})

test.each([
  ['FI', 'Katu 1, 33100, Tampere'],
  ['IE', 'Katu 1, as. 2, Tampere, Häme, 33100'],
])('an address in %s reads "%s"', (country, line) => {
  setTenantSettings({ country })
  const clientAddress = {
    addressRoad: 'Katu 1',
    address2: 'as. 2',
    addressPostalCode: '33100',
    addressPostOffice: 'Tampere',
    state: 'Häme',
  } as ClientRecord['clientAddress']
  expect(new Client({ clientAddress }).getFullLocalizedAddress()).toBe(line)
})

test.each([
  [null, false],
  [at('2024-05-15T23:59:59.999'), false],
  [at('2024-05-14T23:59:59.999'), true],
  ['2024-05-15', false],
  ['2024-05-14', true],
])('a service until %s has ended: %s', (end, ended) => {
  expect(new Client({ clientServiceInformation: serviceTimes(null, end) }).hasServiceEnded()).toBe(ended)
})

test('a medicine is current until midnight on its last day, and already on the day before its first', () => {
  const medicines = [
    { id: 1, ended: utc('2024-05-15') },
    { id: 2, ended: utc('2024-05-14') },
    { id: 3, started: utc('2024-05-16') },
    { id: 4, started: utc('2024-05-17') },
    { id: 5 },
  ] as unknown as MedicineRecord[]
  expect(new Client({ medicines }).getCurrentMedicines().map(({ id }) => id)).toEqual([1, 3, 5])
  expect(new Client().getCurrentMedicines()).toEqual([])
})

test('adding a service again updates it, and removing it leaves the others', () => {
  const client = new Client()
  const entry = (service: number, description = '') =>
    new ClientService({ description, clientService: { service } })
  for (const id of [1, 2, 3]) client.addService(entry(id))
  client.addService(entry(3, 'After breakfast'))
  expect(client.get('services').map(({ clientService }) => clientService.service)).toEqual([2, 3, 1])
  client.removeService(entry(3))
  expect(client.get('services')).toHaveLength(2)
  client.addCondition(
    new ClientCondition({ id: 5, services: [{ description: null, clientConditionService: { service: 1 } }] }),
  )
  expect(client.getAllServiceIds()).toEqual([2, 1, 1])
})

test('an allergy is listed only once, whichever of its names is given', () => {
  const client = new Client()
  expect(client.addLocalizableItem({ nameFI: 'Pähkinä', nameEN: 'Nuts' }, 'allergies')).toBe(true)
  expect(client.addLocalizableItem({ nameEN: 'Nuts' }, 'allergies')).toBe(false)
  client.removeLocalizableItem({ nameEN: 'Nuts' }, 'allergies')
  expect(client.get('allergies')).toEqual([])
})

test('pinned notes are sorted newest first, and changes to them are written back', () => {
  const customerNotes = [
    { id: 1, createdAt: at('2024-05-01T10:00') },
    { id: 2 },
    { id: 3, createdAt: '2024-05-01T12:00:00.000Z' },
  ] as CustomerNoteRecord[]
  const client = new Client({ customerNotes })
  expect(client.getNotes().map(({ id }) => id)).toEqual([3, 1, 2])
  client.getNotes().get(1)!.set('dismissedBy', 7)
  client.setNotes(client.getNotes())
  expect(client.getNotes().get(1)!.isDismissed()).toBe(true)
  expect(client.toJSON().customerNotes.find(({ id }) => id === 1)?.dismissedBy).toBe(7)
  // In the save queue, no note may replace another.
  expect(client.getNotes().at(0)!.getCacheHash()).not.toBe(client.getNotes().at(0)!.getCacheHash())
})

test.each([
  ['12', undefined, [12]],
  ['all', undefined, []],
  ['12', 5, []],
])('with team %s selected in the menu, a client with the id %s gets the teams %s', (team, id, teams) => {
  reqres.setHandler('menu:selectedTeam', () => team)
  expect(new Client({ id }).getTeamsForClient()).toEqual(teams)
})

test('a save can release the visits after the end of the service, even if the change waits for the answer', async () => {
  const addresses: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    addresses.push(url)
    return new Response('{}')
  })
  const client = new Client({ id: 4, ...named })
  client.releaseAllocatedVisits = true
  await client.save({ firstnames: 'Aino' }, { wait: true })
  expect(addresses).toEqual(['/clients/releaseAllocatedVisits/4'])
})

test('lists the active clients of a team', () => {
  const ended = serviceTimes(null, at('2024-05-14'))
  const clients = new ClientCollection([
    { id: 1, lastname: 'B', teamsForClient: [12] },
    { id: 2, lastname: 'A', teamsForClient: [3, 12] },
    { id: 3, lastname: 'C', teamsForClient: [12], clientServiceInformation: ended },
    { id: 4, lastname: 'D', teamsForClient: [] },
  ])
  const ids = (team: number | string) => clients.getActiveClientsForTeam(team).map(({ id }) => id)
  expect([ids(12), ids('12'), ids('all')]).toEqual([
    [2, 1],
    [2, 1],
    [2, 1, 4],
  ])
})
