import { compareCodes, compareTexts } from '../../common/compareTexts'
import type { Nurse } from '../../model/user/Nurse'

/**
 * Sorts the rows of a board: by the carers' team ids, compared as text, then by name. Carers without a team come after all teams,
 * and carers added by hand come last.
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
