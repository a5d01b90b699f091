import { compareCodes, compareTexts } from '../../common/compareTexts'
import type { Nurse } from '../../model/user/Nurse'

/**
 * The rows of a board: by the carers' teams, as these are written one after the other, then by name; those without a team
 * come after all teams, and who was added by hand comes last.
 */
export function inBoardOrder(carers: Nurse[], isAddedLast: (carer: Nurse) => boolean = () => false) {
  return carers
    .map((carer) => {
      const teams = carer.getTeamsForNurse()?.join(',') ?? 'A'
      return { carer, group: `${isAddedLast(carer) ? 2 : 1}_${teams}_`, name: carer.getFullName() }
    })
    .sort((a, b) => compareCodes(a.group, b.group) || compareTexts(a.name, b.name))
    .map(({ carer }) => carer)
}
