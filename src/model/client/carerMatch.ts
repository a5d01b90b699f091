/** A client's preferred and no-go carers. */
export interface Suitability {
  isPreferredNurse(carerId: number | null): boolean
  isUnwantedNurse(carerId: number | null): boolean
}

export interface VisitCounts {
  getCount(carerId: number | null): number
  largest: number
}

export type Match = 'unwanted' | 'preferred' | 0 | 1 | 2 | 3

/**
 * How well a carer suits a client: a no-go carer, a preferred one, or up to three stars for how often the carer has
 * visited.
 */
export function getMatch(carerId: number | null, client: Suitability, counts: VisitCounts): Match {
  if (client.isUnwantedNurse(carerId)) return 'unwanted'
  if (client.isPreferredNurse(carerId)) return 'preferred'
  return counts.largest ? (Math.ceil((3 * counts.getCount(carerId)) / counts.largest) as Match) : 0
}
