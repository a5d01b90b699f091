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
