import type { TeamRecord } from '../../src/model/team/TeamRecord'
import type { Backend } from '../backend'
import { asNumber, asText, readFields } from '../fields'
import { illegal, unknown } from '../refusal'
import { all, office } from '../roles'
import { idFrom, idsFrom, listFrom, recordFrom } from '../wire'
import { teamTable } from '../catalogueTables'

type StoredTeam = Omit<TeamRecord, 'id' | 'clientsForTeam' | 'usersInTeam'> & { id: number }

const emptyTeam = { teamName: '', description: '', uicolor: null }

export function teams({ route, store, teamMembers, people, clients }: Backend) {
  const table = teamTable(store)

  const whole = (team: StoredTeam): TeamRecord => ({
    ...team,
    clientsForTeam: teamMembers.membersOf('client', team.id),
    usersInTeam: teamMembers.membersOf('carer', team.id),
  })

  const find = (id: unknown) => {
    const team = table.get(idFrom(id))
    if (!team) throw unknown(2000, 'There is no such team')
    return team
  }

  const save = (body: Partial<TeamRecord>, stored: StoredTeam | null) => {
    const read = { teamName: asText, description: asText, uicolor: asNumber }
    const values = readFields<Omit<StoredTeam, 'id'>>(body, stored ?? emptyTeam, read)
    if (!values.teamName.trim()) throw illegal('A team needs a name')
    const team = stored ? table.update({ ...values, id: stored.id }) : table.insert(values)
    if (body.clientsForTeam !== undefined) {
      const known = idsFrom(body.clientsForTeam).filter((id) => clients.table.get(id))
      teamMembers.setMembers('client', team.id, known)
    }
    if (body.usersInTeam !== undefined)
      teamMembers.setMembers(
        'carer',
        team.id,
        idsFrom(body.usersInTeam).filter((id) => people.isCarer(id)),
      )
    return whole(team)
  }

  /** Whether a user is limited to this team alone: without it, the menu would offer them all teams. */
  const isOnlyTeamOfSomebody = (id: number) =>
    people.accounts.all().some(({ person }) => {
      const allowed = (person?.enabled && person.allowedTeams) || []
      return allowed.includes(id) && !allowed.some((other) => other !== id && table.get(other))
    })

  const remove = (id: number) => {
    if (isOnlyTeamOfSomebody(id)) throw illegal('It is the last team that somebody is limited to')
    teamMembers.setMembers('client', id, [])
    teamMembers.setMembers('carer', id, [])
    table.delete(id)
  }

  route('GET', 'teams', all, () => table.all().map(whole))
  route('GET', 'teams/:id', all, ({ params }) => whole(find(params.id)))
  route('POST', 'teams', office, ({ body }) => save(body, null))
  route('PUT', 'teams/:id', office, ({ body, params }) => save(body, find(params.id)))
  route('DELETE', 'teams/:id', office, ({ params }) => remove(find(params.id).id))

  /** The whole list: entries without an id are new, missing teams are deleted. */
  route('PUT', 'teams', office, ({ body }) => {
    const kept = listFrom(body)
      .map((entry) => recordFrom<TeamRecord>(entry))
      .map((team) => save(team, team.id == null ? null : find(team.id)))
    for (const { id } of table.all()) if (!kept.some((team) => team.id === id)) remove(id)
    return kept
  })
}
