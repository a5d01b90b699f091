import type { Backend, Person } from './backend'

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
