import { beforeEach, expect, test } from 'vitest'
import { TIME_HOUR } from '../../src/common/constants'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { at, says, testOrganisation } from '../visits/organisation.fixture'

let organisation: ReturnType<typeof testOrganisation>
beforeEach(() => {
  organisation = testOrganisation()
})

async function daysOf(kind: string, team: number | 'all' = 'all') {
  const range = `${at('2026-06-01 00:00')}/${at('2026-06-03 00:00')}`
  const { status, body } = await organisation.as('manager').get(`combined/${kind}/${range}/${team}`)
  expect(status).toBe(200)
  return body.data
}

test('adds up the hours of each local day, including untouched visits of a series', async () => {
  const { plan, ids, as, backend } = organisation
  const { maeve, declan } = ids
  const done = await plan('2026-06-01 23:30', { carers: [maeve] })
  const times = { actualStartTime: at('2026-06-01 23:40'), actualEndTime: at('2026-06-02 00:40') }
  const saved = await as('manager').put(`api/v2/visits/${done.id}`, { ...done, ...times, status: 'OK' })
  expect(saved.status).toBe(200)
  const cancelled = await plan('2026-06-02 09:00', { carers: [declan] })
  await as('manager').put(`api/v2/visits/${cancelled.id}`, { ...cancelled, status: 'CANCELLED' })
  await plan('2026-06-02 10:00', { frequency: 'days: 1' })

  const nothing = { planned: 0, actual: 0, unassigned: 0, cancelled: 0, absences: 0 }
  expect(await daysOf('volume')).toEqual([
    { ...nothing, timestamp: at('2026-06-01 00:00'), planned: TIME_HOUR / 2, actual: TIME_HOUR },
    { ...nothing, timestamp: at('2026-06-02 00:00'), unassigned: TIME_HOUR / 2, cancelled: TIME_HOUR / 2 },
    { ...nothing, timestamp: at('2026-06-03 00:00'), unassigned: TIME_HOUR / 2 },
  ])

  // Reported with an end around the year 8000.
  const next = await plan('2026-06-03 08:00', { carers: [declan] })
  const wrong = { status: 'OK', actualStartTime: at('2026-06-03 08:00'), actualEndTime: 1.9e14 }
  await as('declan').put(`visits/${next.id}`, says(next, wrong as Partial<VisitRecord>))
  expect((await daysOf('volume'))[2]).toMatchObject({ planned: TIME_HOUR / 2, actual: 0 })
  await as('manager').del(`api/v2/visits/${next.id}`)

  // Two carers are planned, and one is missing.
  await plan('2026-06-03 12:00', { carers: [maeve, declan], requiredUsers: 3 })
  expect((await daysOf('volume'))[2]).toMatchObject({ planned: TIME_HOUR, unassigned: TIME_HOUR })

  const team = backend.store.table('teams').insert({}).id
  backend.teamMembers.setMembers('carer', team, [declan])
  const [first, second, third] = await daysOf('volume', team)
  expect([first.planned, second.cancelled, third.planned, third.unassigned]).toEqual([
    0,
    TIME_HOUR / 2,
    TIME_HOUR / 2,
    0,
  ])
})

test('compares visits and absences with the working time', async () => {
  const { plan, ids, backend } = organisation
  const slot = { frequency: null, seriesStartTime: null, seriesEndTime: null, rootId: null }
  backend.workTime.slots.insert({
    ...slot,
    nurseId: ids.maeve,
    slotStartTime: at('2026-06-02 08:00'),
    slotEndTime: at('2026-06-02 10:00'),
    revisionTimestamp: 0,
    revisionUserId: null,
  })
  // Illness during a holiday is one absence.
  for (const startTime of [at('2026-06-02 09:00'), at('2026-06-02 09:30')])
    backend.absences.table.insert({ nurseId: ids.maeve, startTime, endTime: null, description: '' })
  await plan('2026-06-02 08:00', { carers: [ids.maeve] })

  expect((await daysOf('volume'))[1].absences).toBe(TIME_HOUR)
  expect((await daysOf('workEfficiencyRange')).map((day: { planned: number }) => day.planned)).toEqual([
    0, 25, 0,
  ])
})

test('leaves out visits without a carer while the client is away and after the end of the service', async () => {
  const { plan, ids, backend } = organisation
  await plan('2026-06-01 10:00')
  await plan('2026-06-01 12:00', { frequency: 'days: 1' })
  const { clients, absences } = backend
  const { clientServiceInformation, ...client } = clients.known(ids.client)
  const serviceEndDate = at('2026-06-02 23:59')
  clients.table.update({
    ...client,
    clientServiceInformation: { ...clientServiceInformation, serviceEndDate },
  })
  await plan('2026-06-02 10:00', { carers: [ids.maeve] })
  const [startTime, endTime] = [at('2026-06-01 00:00'), at('2026-06-02 00:00')]
  absences.table.insert({ client: ids.client, startTime, endTime, description: 'In hospital' })
  const unassigned = (await daysOf('volume')).map((day: { unassigned: number }) => day.unassigned)
  expect(unassigned).toEqual([0, TIME_HOUR / 2, 0])
})
