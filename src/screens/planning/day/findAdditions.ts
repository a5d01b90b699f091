import { holdsWords } from '../../../common/search'
import { vl } from '../../../common/vl'
import type { DayBoard } from '../DayBoard'

/** Who can be put on the board by hand: carers without a row, and teams that aren't shown. */
export function findAdditions({ lanes, selectedTeams }: DayBoard, typed: string) {
  const matches = holdsWords(typed)
  const shown = new Set(lanes.map(({ carerId }) => carerId))
  const carers = vl.nurseCollection?.filter(
    (carer) => carer.isEnabled() && !shown.has(carer.id!) && matches(carer.getFullName()),
  )
  const teams = vl.teamCollection?.filter(
    (team) => selectedTeams !== 'all' && !selectedTeams.includes(team.id!) && matches(team.getName()),
  )
  return { carers: carers ?? [], teams: teams ?? [] }
}
