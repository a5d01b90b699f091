import { afterEach, expect, test } from 'vitest'
import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { setTenantSettings } from '../../src/common/tenantSettings.fixture'
import { setTime } from '../../src/common/clock'
import type { ClientRecord } from '../../src/model/client/ClientRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { noon, testBackend } from '../backend.fixture'
import { carersOf, startOf } from '../visits/Visit'
import { startOfDay } from '../zone'
import { prepareOrganisation } from '.'
import { carerId } from './people'

/** Imports a class at run time: the app is a separate program whose types aren't compatible with the back end's. */
const classOf = async (folder: string, name: string) =>
  (await import(`../../src/model/${folder}/${name}.ts`))[name]

const demo = (changes = {}) => testBackend(changes, [prepareOrganisation])

afterEach(() => setTime(noon))

/** The visits that start on a day, `after` days from that of `noon`. */
function visitsOf({ backend }: ReturnType<typeof demo>, after: number) {
  const { zone } = backend.organisation
  const today = Math.floor(noon / TIME_DAY) + after
  const [start, end] = [startOfDay(today, zone), startOfDay(today + 1, zone)]
  return backend.visits.between(start, end).filter((visit) => startOf(visit) >= start)
}

test.each(['ie', 'fi'] as const)(
  'every client and carer of "%s" passes the checks of the app',
  async (demoOrg) => {
    const { backend, as } = demo({ demoOrg })
    const { country, nurseCustom1Model, clientCustom1Model } = backend.organisation.record
    const [Client, Nurse] = [await classOf('client', 'Client'), await classOf('user', 'Nurse')]
    setTenantSettings({ country, nurseCustom1Model, clientCustom1Model })
    const manager = await as('manager')
    const { body: clients } = await manager<ClientRecord[]>('GET', 'clients')
    const { body: carers } = await manager('GET', 'nurses')
    expect([clients.length, carers.length]).toEqual([24, 14])
    for (const client of clients)
      expect([client.id, new Client(client).validate()]).toEqual([client.id, undefined])
    for (const carer of carers) expect([carer.id, new Nurse(carer).validate()]).toEqual([carer.id, undefined])

    const medicated = clients.map(({ medicines }) => medicines.length).filter(Boolean)
    expect(medicated).toHaveLength(20)
    expect([Math.min(...medicated), Math.max(...medicated)]).toEqual([2, 9])
  },
)

test('an organisation that starts empty has reasons for not giving a medicine, in the language of its country', async () => {
  const { backend, as } = demo({ demo: false, demoOrg: 'fi', adminPassword: 'Sampla-7391' })
  const admin = await as('super')
  const path = 'api/v1/Medication/medicine-administration-reason-codes'
  const reasons = async () => (await admin('GET', path)).body.map((reason: any) => reason.description)
  expect(backend.organisation.record).toMatchObject({ country: 'FI', timezone: 'Europe/Helsinki' })
  expect((await reasons()).slice(0, 2)).toEqual(['Kieltäytyi', 'Nukkui'])
  await admin('PUT', `${path}/2`, { description: 'Nukkui sikeästi' })
  await admin('PUT', `settings/${backend.organisation.record.id}`, { country: 'IE' })
  expect((await reasons()).slice(0, 2)).toEqual(['Refused', 'Nukkui sikeästi'])
})

test('carer 1 is in the middle of a working day', async () => {
  const { as } = demo()
  const start = startOfDay(Math.floor(noon / TIME_DAY), 'Europe/Dublin')
  const carer = await as('carer1')
  const { body } = await carer<VisitRecord[]>(
    'GET',
    `visits/rangeForNurse/${carerId(1)}/${start}/${start + TIME_DAY}`,
  )
  const plan = body.map((visit) => [
    Math.round((visit.plannedStartTime! - noon) / TIME_MINUTE),
    visit.client_id ?? visit.taskType.taskName,
    visit.status,
  ])
  expect(plan).toEqual([
    [-180, 1, 'OK'],
    [-120, 9, 'OK'],
    [-75, 10, 'CANCELLED'],
    [-20, 6, 'STARTED'],
    [20, 8, 'NOT_STARTED'],
    [75, 'Team meeting', 'NOT_STARTED'],
    [120, 13, 'NOT_STARTED'],
    [180, 17, 'NOT_STARTED'],
    [240, 14, 'NOT_STARTED'],
  ])
})

test.each(['2026-06-17T01:30:00Z', '2026-06-20T20:00:00Z', '2026-10-25T12:00:00Z', '2026-12-31T23:50:00Z'])(
  'the office has a full day even at %s',
  async (time) => {
    const { backend, as } = testBackend({}, [() => setTime(Date.parse(time)), prepareOrganisation])
    const { zone } = backend.organisation
    const today = Math.floor(Date.parse(time) / TIME_DAY)
    const [start, end] = [startOfDay(today, zone), startOfDay(today + 1, zone)]
    const visits = backend.visits.between(start, end).filter((visit) => startOf(visit) >= start)
    expect(visits.length).toBeGreaterThanOrEqual(60)
    expect(visits.length).toBeLessThanOrEqual(70)
    const lacking = visits.filter(
      (visit) => visit.client_id !== 2 && carersOf(visit).length < visit.requiredUsers!,
    )
    expect(lacking).toHaveLength(12)
    expect(lacking.filter(({ requiredUsers }) => requiredUsers === 2)).toHaveLength(2)

    backend.minute()
    const { body } = await (await as('manager'))('GET', 'api/v2/notifications')
    const types = body.notifications.map(({ type }: { type: string }) => type)
    expect([types.length, new Set(types).size]).toEqual([18, 15])
  },
)

test('a later start fills the days since the last one, and keeps what users have changed', async () => {
  const organisation = demo()
  const { backend, as } = organisation
  const manager = await as('manager')
  const changed = visitsOf(organisation, 1).find(({ id, nurse_id }) => id !== null && nurse_id !== null)!
  const { body: released } = await manager(
    'PUT',
    `api/v2/visits/release/${changed.id}`,
    backend.visits.record(changed),
  )

  setTime(noon + 2 * TIME_DAY)
  backend.store.transaction(() => prepareOrganisation(backend))
  expect(backend.visits.get(changed.id)).toMatchObject({
    nurse_id: null,
    revisionTimestamp: released.revisionTimestamp,
  })
  const yesterday = visitsOf(organisation, 1).filter(
    ({ client_id, id }) => client_id !== 2 && id !== changed.id,
  )
  expect(yesterday.filter(({ status }) => status === 'OK').length).toBeGreaterThan(0.9 * yesterday.length)
  expect(visitsOf(organisation, 9).filter(({ nurse_id }) => nurse_id !== null).length).toBeGreaterThan(30)
  const under = visitsOf(organisation, 2).filter(
    ({ status, nurse_id }) => status === 'STARTED' && nurse_id === carerId(1),
  )
  expect(under.map(({ client_id }) => client_id)).toEqual([6])
})
