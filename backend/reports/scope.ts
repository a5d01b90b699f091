import type { Backend, Call, Person } from '../backend'
import { forbidden } from '../refusal'
import { idFrom } from '../wire'

/**
 * Which clients and carers a user finds in reports, rosters and files. Managers and client coordinators who are limited
 * to teams find only the people of those teams; everybody else finds all.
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

/** Whether a report's rows are about clients or carers: the client's team decides about a bill, the carer's about pay. */
export type Subject = 'client' | 'carer'

/** Replaces the id of a person from a team that the reader may not see. */
export const somebodyElse = 0

/** The people that a reader's reports may name, and those that the request asks for. */
export interface Scope {
  mayName: (kind: Subject, id: number) => boolean
  /** Whether the request asks for this person, and the reader may see them. */
  includes: (id: number) => boolean
  /** The request asks for nobody in particular. */
  isOpen: boolean
}

/** Applies team limits to reports, rosters and files, even if somebody types an address by hand. */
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

/** Refuses a client who belongs to other teams. */
export function checkClient(scope: Scope, clientId: number) {
  if (!scope.mayName('client', clientId)) throw forbidden('The client belongs to other teams')
}
