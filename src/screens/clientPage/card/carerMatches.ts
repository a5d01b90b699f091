import { getMatch, type Match, type Suitability, type VisitCounts } from '../../../model/client/carerMatch'
import { compareTexts } from '../../../common/compareTexts'
import type { Nurse } from '../../../model/user/Nurse'

const order: Match[] = ['preferred', 3, 2, 1, 0, 'unwanted']

/** The most suitable carers first, equal ones by name. */
export function inOrderOfMatch(carers: readonly Nurse[], client: Suitability, counts: VisitCounts) {
  return carers
    .map((carer) => ({ carer, match: getMatch(carer.id, client, counts), name: carer.getFullName() }))
    .toSorted(
      (one, other) =>
        order.indexOf(one.match) - order.indexOf(other.match) || compareTexts(one.name, other.name),
    )
}
