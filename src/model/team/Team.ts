import { vent } from '../../common/events'
import { nextColour } from '../../common/nextColour'
import { validateNotNullOrEmpty } from '../../common/validators'
import { vl } from '../../common/vl'
import { ClientCollection } from '../client/ClientCollection'
import { Collection } from '../Collection'
import { Model, type SyncOptions } from '../Model'
import { NurseCollection } from '../user/NurseCollection'
import type { TeamRecord } from './TeamRecord'

declare module '../../common/events' {
  interface Events {
    'teams:loaded': []
  }
}

/** Carers and the clients whom they look after. */
export class Team extends Model<TeamRecord> {
  protected override defaults(): Partial<TeamRecord> {
    return { teamName: '', description: '', uicolor: 0, clientsForTeam: [], usersInTeam: [] }
  }

  protected override urlRoot() {
    return 'teams'
  }

  override getValidators() {
    return { teamName: validateNotNullOrEmpty }
  }

  getName() {
    return this.get('teamName')
  }

  /** "#0a7fa0" */
  getColor() {
    return `#${(this.get('uicolor') ?? 0).toString(16).padStart(6, '0')}`
  }

  getClientCollection() {
    const ids = new Set(this.get('clientsForTeam'))
    return new ClientCollection(vl.clientCollection?.filter(({ id }) => ids.has(id!)))
  }

  getNurseCollection() {
    const ids = new Set(this.get('usersInTeam'))
    return new NurseCollection(vl.nurseCollection?.filter(({ id }) => ids.has(id!)))
  }

  /** @public */
  setClientCollection(clients: ClientCollection) {
    this.set(
      'clientsForTeam',
      clients.map(({ id }) => id!),
    )
  }

  /** @public */
  setNurseCollection(nurses: NurseCollection) {
    this.set(
      'usersInTeam',
      nurses.map(({ id }) => id!),
    )
  }
}

/** A new team, in a colour that distinguishes it from the others. */
export function makeTeam() {
  const others = vl.teamCollection?.map((team) => ({ color: team.getColor() })) ?? []
  return new Team({ uicolor: Number.parseInt(nextColour(others).slice(1), 16) })
}

/** Teams, sorted by name. */
export class TeamCollection extends Collection<Team> {
  protected make(values: Partial<TeamRecord>) {
    return new Team(values)
  }

  override url() {
    return 'teams'
  }

  override comparator(team: Team) {
    return team.getName()
  }

  /** The menu shows the teams, and the selected one may no longer exist. */
  override async fetch(options: SyncOptions = {}) {
    await super.fetch(options)
    vent.fire('teams:loaded')
    return this
  }
}
