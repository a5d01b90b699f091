import { EUserRoleClientCoordinator, EUserRoleManager } from '../../common/constants'
import { vl } from '../../common/vl'

/** The ids of the teams to which the user is limited. Null if they may see all. */
export function getTeamLimits() {
  const isLimitedRole = [EUserRoleManager, EUserRoleClientCoordinator].includes(vl.userRole ?? '')
  const allowed = isLimitedRole ? vl.user.getAllowedTeams() : null
  return allowed?.length ? allowed.map(String) : null
}

/** The user's choices: the teams, sorted by name, and whether "all" is offered. */
export function getTeamChoices() {
  const limits = getTeamLimits()
  const teams = vl.teamCollection?.filter(({ id }) => !limits || limits.includes(String(id))) ?? []
  return { teams, hasAll: !limits }
}
