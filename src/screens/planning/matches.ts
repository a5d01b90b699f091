import { sameId } from '../../common/sameId'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import type { VisitCounts } from './WorkDataRangeCombined'

export interface Match {
  /** The client doesn't want the carer, or a certification that the visit needs is missing. */
  isNoGo: boolean
  isPreferred: boolean
  /** Of three; the more often the carer has been there, the more. */
  stars: number
}

/** How well the carers suit a visit, by their ids. Nothing is said of a visit whose client isn't known. */
export function getMatches(visit: Visit, carerIds: readonly number[], counts: readonly VisitCounts[]) {
  const client = vl.clientCollection?.get(visit.getClientId())
  if (!client) return new Map<number, Match>()
  const carers = new Set(carerIds)
  const made = new Map(
    counts.flatMap(({ nurseId, clientId, visitCount }) =>
      sameId(clientId, client.id) && carers.has(nurseId) ? [[nurseId, visitCount]] : [],
    ),
  )
  const most = Math.max(0, ...made.values())
  return new Map(
    carerIds.map((id): [number, Match] => {
      const isPreferred = client.isPreferredNurse(id) || visit.isPreferredCarerForVisit(id)
      const share = most ? (made.get(id) ?? 0) / most : 1
      return [
        id,
        {
          isNoGo: client.isUnwantedNurse(id) || !visit.complianceMatchForCarerId(id),
          isPreferred,
          stars: isPreferred ? 3 : Math.ceil(3 * share),
        },
      ]
    }),
  )
}
