import { vl } from '../../common/vl'
import { getMatch, type Match } from '../../model/client/carerMatch'
import type { VisitCountRecord } from '../../model/combined/WorkDataRecord'
import type { Visit } from '../../model/visit/Visit'

/** How well each carer suits a visit, by carer id. Empty if the visit's client isn't known. */
export function getMatches(visit: Visit, carerIds: readonly number[], counts: readonly VisitCountRecord[]) {
  const client = vl.clientCollection?.get(visit.getClientId())
  if (!client) return new Map<number, Match>()
  const carers = new Set<number | null>(carerIds)
  const made = new Map<number | null, number>(
    counts.flatMap(({ nurseId, clientId, visitCount }) =>
      clientId === client.id && carers.has(nurseId) ? [[nurseId, visitCount]] : [],
    ),
  )
  const largest = Math.max(0, ...made.values())
  // If no carer has visited the client yet, all of them count the same.
  const past = largest ? { largest, getCount: (id: number | null) => made.get(id) ?? 0 } : noPast
  const wishes = {
    isUnwantedNurse: (id: number | null) => visit.getObjections(id).length > 0,
    isPreferredNurse: (id: number | null) =>
      client.isPreferredNurse(id) || (id !== null && visit.isPreferredCarerForVisit(id)),
  }
  return new Map(carerIds.map((id) => [id, getMatch(id, wishes, past)]))
}

const noPast = { largest: 1, getCount: () => 1 }
