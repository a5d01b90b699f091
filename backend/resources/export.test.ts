import { expect, it } from 'vitest'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { testBackend } from '../backend.fixture'
import { prepareOrganisation } from '../demo'
import { dayOf, startOfDay } from '../zone'

it('shows a manager who is limited to teams nobody of the others, in files and on rosters', async () => {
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
  // Their own carers are not free while they are with a client of another team.
  const all: VisitRecord[] = (await manager('GET', `api/v2/reports/roster/${range}`)).body
  const ofOwnCarers = all.filter((visit) =>
    [visit.nurse_id!, ...visit.additionalUsers].some((id) => carers.includes(id)),
  )
  expect(visits.map(({ id }) => id)).toEqual(ofOwnCarers.map(({ id }) => id))
  expect(ofOwnCarers.some(({ client_id }) => client_id && !clients.includes(client_id))).toBe(true)
  expect((await south('GET', `api/v2/reports/roster/${range}?teamId=1&nurseId=21`)).body).toEqual([])
})
