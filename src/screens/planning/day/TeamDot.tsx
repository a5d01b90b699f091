import { vl } from '../../../common/vl'
import type { Nurse } from '../../../model/user/Nurse'
import classes from './TeamDot.module.css'

/** The one team for which a carer's dot stands: the first chosen one that the carer belongs to, else the carer's first. */
function getPrimaryTeam(carerTeams: readonly number[], chosen: 'all' | readonly number[]) {
  const shared = chosen === 'all' ? undefined : chosen.find((team) => carerTeams.includes(team))
  return shared ?? carerTeams[0]
}

/** The colour of the carer's team; null when the team isn't known, nothing without one. */
export function getTeamColor(carer: Nurse, selected: 'all' | readonly number[]) {
  const team = getPrimaryTeam(carer.getTeamsForNurse() ?? [], selected)
  return team === undefined ? undefined : (vl.teamCollection?.get(team)?.getColor() ?? null)
}

export const TeamDot = ({ color }: { color: string | null | undefined }) => (
  <span className={classes.dot} style={{ background: color ?? undefined }}>
    {color === null && '?'}
  </span>
)
