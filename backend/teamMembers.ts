import { teamTable } from './catalogueTables'
import type { Store, Table } from './store'

type Kind = 'client' | 'carer'

interface Membership {
  id: number
  team: number
  kind: Kind
  member: number
}

/** Which clients and carers belong to which team, changed from either side. */
export class TeamMembers {
  readonly #table: Table<Membership>
  readonly #teams: ReturnType<typeof teamTable>

  constructor(store: Store) {
    this.#teams = teamTable(store)
    this.#table = store.table<Membership>('team_members', {
      team: (entry) => entry.team,
      kind: (entry) => entry.kind,
      member: (entry) => entry.member,
    })
  }

  teamsOf(kind: Kind, member: number) {
    return this.#table.where('kind = ? and member = ?', kind, member).map((entry) => entry.team)
  }

  teamNamesOf(kind: Kind, member: number) {
    const names = this.teamsOf(kind, member).map((id) => this.#teams.get(id)?.teamName)
    return names.filter(Boolean).join(', ')
  }

  membersOf(kind: Kind, team: number) {
    return this.#table.where('kind = ? and team = ?', kind, team).map((entry) => entry.member)
  }

  setTeams(kind: Kind, member: number, teams: number[]) {
    this.#replace(
      this.#table.where('kind = ? and member = ?', kind, member),
      teams.filter((team) => this.#teams.get(team)).map((team) => ({ kind, member, team })),
    )
  }

  setMembers(kind: Kind, team: number, members: number[]) {
    this.#replace(
      this.#table.where('kind = ? and team = ?', kind, team),
      members.map((member) => ({ kind, member, team })),
    )
  }

  #replace(old: Membership[], wanted: Omit<Membership, 'id'>[]) {
    const same = (one: Omit<Membership, 'id'>, other: Omit<Membership, 'id'>) =>
      one.team === other.team && one.member === other.member
    for (const entry of old) if (!wanted.some((one) => same(one, entry))) this.#table.delete(entry.id)
    for (const [place, entry] of wanted.entries()) {
      const repeated = wanted.findIndex((one) => same(one, entry)) < place
      if (!repeated && !old.some((one) => same(one, entry))) this.#table.insert(entry)
    }
  }
}
