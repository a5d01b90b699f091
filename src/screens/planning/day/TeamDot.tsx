import { vl } from '../../../common/vl'
import type { Nurse } from '../../../model/user/Nurse'
import { getPrimaryTeam } from '../week/primaryTeam'
import classes from './TeamDot.module.css'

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
