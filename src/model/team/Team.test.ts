import { expect, test } from 'vitest'
import { vl } from '../../common/vl'
import { makeTeam, TeamCollection } from './Team'

test('new teams can be told apart by their colours', () => {
  const teams = (vl.teamCollection = new TeamCollection())
  for (const id of [1, 2, 3]) teams.add(makeTeam().set({ id }))
  expect(new Set([...teams].map((team) => team.getColor())).size).toBe(3)
})
