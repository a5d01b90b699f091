import { afterEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { reqres, vent } from '../../common/events'
import { vl } from '../../common/vl'
import { TeamCollection } from '../../model/team/Team'
import { User } from '../../model/user/User'
import { getTeamChoices } from '../../model/team/teamLimits'
import { selectTeam, startTeamSelector } from './teamSelector'

const allTeams = [3, 7, 12]

function signIn(role: string, { isLimited = true, allowedTeams = [7, 12], teams = allTeams } = {}) {
  setTenantSettings({ properties: { enableManagerLimitedTeams: String(isLimited) } })
  const teamCollection = new TeamCollection(teams.map((id) => ({ id, teamName: `Team ${id + 10}` })))
  teamCollection.markFetched()
  Object.assign(vl, { userRole: role, user: new User({ id: 1, allowedTeams }), teamCollection })
}

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['an administrator sees all', 'ROLE_ADMIN', {}, null, 'all', allTeams],
  ['a limited manager starts with the first of their own teams', 'ROLE_MANAGER', {}, null, '7', [7, 12]],
  ['a limited manager never starts with all teams', 'ROLE_MANAGER', {}, 'all', '7', [7, 12]],
  ['a limited coordinator never starts with another team', 'ROLE_CLIENT_COORDINATOR', {}, '3', '7', [7, 12]],
  ['the last choice in this tab stays', 'ROLE_MANAGER', {}, '12', '12', [7, 12]],
  ['no limit unless the organisation wants it', 'ROLE_MANAGER', { isLimited: false }, '3', '3', allTeams],
  ["a manager's deleted teams set no limit", 'ROLE_MANAGER', { allowedTeams: [99] }, null, 'all', allTeams],
  ['a chosen team that is gone', 'ROLE_ADMIN', {}, '99', 'all', allTeams],
  ['a stored choice that is not a team', 'ROLE_ADMIN', {}, 'undefined', 'all', allTeams],
  ['no teams at all', 'ROLE_ADMIN', { teams: [] }, null, 'all', []],
])('%s', (_case, role, situation, stored, selected, choices) => {
  signIn(role, situation)
  if (stored) sessionStorage.setItem('globalSelectedTeam', stored)
  const told = vi.fn<(team: string) => void>()
  const stopListening = vent.on('menu:selectedTeam', told)
  const stop = startTeamSelector()
  expect(told.mock.calls).toEqual([[selected]])
  expect(reqres.request('menu:selectedTeam')).toBe(selected)
  expect(getTeamChoices().teams.map(({ id }) => id)).toEqual(choices)
  expect(getTeamChoices().hasAll).toBe(choices.length !== 2)
  stop()
  stopListening()
  expect(reqres.request('menu:selectedTeam')).toBeUndefined()
})

test('a choice stays when the teams load again, and is announced again', async () => {
  signIn('ROLE_ADMIN')
  const stop = startTeamSelector()
  selectTeam('12')
  const told = vi.fn<(team: string) => void>()
  const stopListening = vent.on('menu:selectedTeam', told)
  vi.stubGlobal('fetch', async () => Response.json([{ id: 12, teamName: 'Renamed', uicolor: 255 }]))
  await vl.teamCollection!.fetch()
  expect(told.mock.calls).toEqual([['12']])
  expect(getTeamChoices().teams.map((team) => [team.getName(), team.getColor()])).toEqual([
    ['Renamed', '#0000ff'],
  ])
  stop()
  stopListening()
})
