import type { Backend, Call, Person } from '../backend'
import { forbidden } from '../refusal'
import { idFrom } from '../wire'

/**
 * Whom somebody finds in reports, rosters and files: managers and client coordinators whom the organisation has limited to
 * teams only the clients and carers of these, everybody else all.
 */
export function teamLimits({ organisation, people, teamMembers }: Backend, { id, role }: Person) {
  const isLimited =
    ['ROLE_MANAGER', 'ROLE_CLIENT_COORDINATOR'].includes(role) &&
    organisation.isOn('enableManagerLimitedTeams')
  const teams = (isLimited && people.user(id)?.allowedTeams) || []
  const membersOf = (kind: 'client' | 'carer') =>
    teams.length ? new Set(teams.flatMap((team) => teamMembers.membersOf(kind, team))) : null
  const [clients, carers] = [membersOf('client'), membersOf('carer')]
  return {
    seesClient: (client: number) => !clients || clients.has(client),
    seesCarer: (carer: number) => !carers || carers.has(carer),
  }
}

/** Whose rows a report is about: a bill has the client's team in mind, pay the carer's. */
export type Subject = 'client' | 'carer'

/** Stands for a person of a team that the reader has nothing to do with. */
export const somebodyElse = 0

/** The people whom a reader's reports may name, and those whom the address asks for. */
export interface Scope {
  mayName: (kind: Subject, id: number) => boolean
  /** Whether the address asks for this person, as far as it may. */
  includes: (id: number) => boolean
  /** Nobody in particular is asked for. */
  isOpen: boolean
}

/** Team limits narrow all that reports, rosters and files hold, also when an address is typed by hand. */
export function scopeOf(
  backend: Backend,
  call: Pick<Call, 'person' | 'query'>,
  subject: Subject = 'client',
): Scope {
  const { seesClient, seesCarer } = teamLimits(backend, call.person)
  const mayName = (kind: Subject, id: number) => (kind === 'client' ? seesClient(id) : seesCarer(id))

  const teamId = idFrom(call.query.teamId)
  const team = teamId === null ? null : new Set(backend.teamMembers.membersOf(subject, teamId))
  const wanted = idFrom(subject === 'client' ? call.query.clientId : call.query.nurseId)
  const includes = (id: number) =>
    mayName(subject, id) && (!team || team.has(id)) && (wanted === null || id === wanted)
  return { mayName, includes, isOpen: wanted === null && !team }
}

/** Refuses to tell anything of a client of other teams. */
export function checkClient(scope: Scope, clientId: number) {
  if (!scope.mayName('client', clientId)) throw forbidden('The client belongs to other teams')
}
