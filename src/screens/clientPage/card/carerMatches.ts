import { compareTexts } from '../../../common/compareTexts'
import type { Nurse } from '../../../model/user/Nurse'

/** How well carers suit a client, as far as the record and the past tell. */
export interface Suitability {
  isPreferredNurse(carerId: number | null): boolean
  isUnwantedNurse(carerId: number | null): boolean
}

export interface VisitCounts {
  getCount(carerId: number | null): number
  largest: number
}

export type Match = 'unwanted' | 'preferred' | 0 | 1 | 2 | 3

/** Who is not wanted, who is preferred, and for all others how often they have been there: up to three stars. */
export function getMatch(carerId: number | null, client: Suitability, counts: VisitCounts): Match {
  if (client.isUnwantedNurse(carerId)) return 'unwanted'
  if (client.isPreferredNurse(carerId)) return 'preferred'
  return counts.largest ? (Math.ceil((3 * counts.getCount(carerId)) / counts.largest) as Match) : 0
}

const order: Match[] = ['preferred', 3, 2, 1, 0, 'unwanted']

/** Who suits best first; those alike by name. */
export function inOrderOfMatch(carers: readonly Nurse[], client: Suitability, counts: VisitCounts) {
  return carers
    .map((carer) => ({ carer, match: getMatch(carer.id, client, counts), name: carer.getFullName() }))
    .toSorted(
      (one, other) =>
        order.indexOf(one.match) - order.indexOf(other.match) || compareTexts(one.name, other.name),
    )
}
