import { expect, it } from 'vitest'
import type { RosterVisitRecord, VisitRecord } from '../../src/model/visit/VisitRecord'
import { testBackend } from '../backend.fixture'
import { prepareOrganisation } from '../demo'
import { at, testOrganisation } from '../visits/organisation.fixture'
import { dayOf, startOfDay } from '../zone'

it('shows a manager who is limited to teams nobody from other teams, in files and on rosters', async () => {
  const { backend, as } = testBackend({ demoDays: 1 }, [prepareOrganisation])
  const { teamMembers, organisation, now } = backend
  const [manager, south] = [await as('manager'), await as('manager.south')]
  const { allowedTeams } = backend.people.find('manager.south')!.person!
  const membersOf = (kind: 'client' | 'carer') =>
    allowedTeams!.flatMap((team) => teamMembers.membersOf(kind, team))
  const [clients, carers] = [membersOf('client'), membersOf('carer')]

  for (const [path, members] of [
    ['api/v1/export/clientcsvdata', clients],
    ['api/v1/export/nursecsvdata', carers],
  ] as const) {
    const ids = (await south('GET', path)).body.map(({ id }: { id: number }) => id)
    expect(new Set(ids)).toEqual(new Set(members))
    expect((await manager('GET', path)).body.length).toBeGreaterThan(ids.length)
  }

  const today = dayOf(now(), organisation.zone)
  const range = [today, today + 1].map((day) => startOfDay(day, organisation.zone)).join('/')
  const visits: VisitRecord[] = (await south('GET', `api/v2/reports/roster/${range}`)).body
  const foreign = backend.clients.all().filter(({ id }) => !clients.includes(id))
  expect(visits.length).toBeGreaterThan(5)
  for (const visit of visits) {
    expect(foreign.map(({ id }) => id)).not.toContain(visit.client_id)
    const named = [visit.nurse_id, ...visit.additionalUsers].filter((id) => id !== null)
    expect(named.filter((id) => !carers.includes(id))).toEqual([])
  }
  // The teams' own carers aren't free while they are with a client of another team.
  const all: VisitRecord[] = (await manager('GET', `api/v2/reports/roster/${range}`)).body
  const ofOwnCarers = all.filter((visit) =>
    [visit.nurse_id!, ...visit.additionalUsers].some((id) => carers.includes(id)),
  )
  expect(visits.map(({ id }) => id)).toEqual(ofOwnCarers.map(({ id }) => id))
  expect(ofOwnCarers.some(({ client_id }) => client_id && !clients.includes(client_id))).toBe(true)
  expect((await south('GET', `api/v2/reports/roster/${range}?teamId=1&nurseId=21`)).body).toEqual([])
})

it('lists the visits of a night shift on the sheet of the day on which it begins', async () => {
  const { as, ids, plan } = testOrganisation()
  const night = { slotStartTime: at('2026-06-15 22:00'), slotEndTime: at('2026-06-16 07:00') }
  await as('manager').post('workslots', { nurseId: ids.maeve, frequency: 'days: 1', ...night })
  await plan('2026-06-17 02:00', { carers: [ids.maeve] })
  await plan('2026-06-17 21:30', { carers: [ids.maeve] })
  await plan('2026-06-17 23:30', { carers: [ids.maeve] })
  // Declan has no working time then, so his sheet lists the visits of the calendar day.
  await plan('2026-06-18 02:00', { carers: [ids.maeve, ids.declan], requiredUsers: 2 })
  await plan('2026-06-18 06:30', { carers: [ids.maeve] })
  await plan('2026-06-18 22:00', { carers: [ids.maeve] })
  const sheet = async (date: string, carer: number) => {
    const dayAfter = new Date(Date.parse(date) + 24 * 3_600_000).toISOString().slice(0, 10)
    const { body } = await as('manager').get(`api/v2/reports/roster/${date}/${dayAfter}`)
    return (body as RosterVisitRecord[])
      .filter(({ sheetsOf }) => sheetsOf.includes(carer))
      .map(({ plannedStartTime }) => new Date(plannedStartTime! + 3_600_000).toISOString().slice(8, 16))
  }
  expect(await sheet('2026-06-16', ids.maeve)).toEqual(['17T02:00'])
  expect(await sheet('2026-06-17', ids.maeve)).toEqual(['17T21:30', '17T23:30', '18T02:00', '18T06:30'])
  expect(await sheet('2026-06-18', ids.maeve)).toEqual(['18T22:00'])
  expect(await sheet('2026-06-17', ids.declan)).toEqual([])
  expect(await sheet('2026-06-18', ids.declan)).toEqual(['18T02:00'])
})
