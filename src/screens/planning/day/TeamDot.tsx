import { vl } from '../../../common/vl'
import type { Nurse } from '../../../model/user/Nurse'
import classes from './TeamDot.module.css'

/** The team whose colour a carer's dot has: the first chosen team that the carer belongs to, else the carer's first team. */
function getPrimaryTeam(carerTeams: readonly number[], chosen: 'all' | readonly number[]) {
  const shared = chosen === 'all' ? undefined : chosen.find((team) => carerTeams.includes(team))
  return shared ?? carerTeams[0]
}

/** The colour of the carer's team; null if that team isn't known, undefined if the carer has no team. */
export function getTeamColor(carer: Nurse, selected: 'all' | readonly number[]) {
  const team = getPrimaryTeam(carer.getTeamsForNurse() ?? [], selected)
  return team === undefined ? undefined : (vl.teamCollection?.get(team)?.getColor() ?? null)
}

export const TeamDot = ({ color }: { color: string | null | undefined }) => (
  <span className={classes.dot} style={{ background: color ?? undefined }}>
    {color === null && '?'}
  </span>
)
