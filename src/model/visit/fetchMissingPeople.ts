import { trackFault } from '../../common/errorReports'
import { RequestError } from '../../common/http'
import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import type { FetchingCollection } from '../FetchingCollection'
import type { VisitRecord } from './VisitRecord'

/** Whom the back end doesn't give to this user. Who asks again with each load would be told so each time. */
const refused = new WeakMap<object, Set<number>>()

async function fetchOne(list: FetchingCollection<any>, id: number) {
  try {
    await list.getOrFetch(id)
  } catch (error) {
    trackFault(error)
    if (!(error instanceof RequestError) || error.status < 400 || error.status >= 500) return
    refused.set(list, new Set(refused.get(list)).add(id))
  }
}

/** Whom a colleague has taken in since the list was loaded. While it is being loaded, they are on their way. */
export function fetchMissing(
  list: FetchingCollection<any> | null | undefined,
  ids: (number | null | undefined)[],
) {
  if (list?.fetchTime == null) return
  for (const id of new Set(ids))
    if (id && !list.get(id) && !refused.get(list)?.has(id)) void fetchOne(list, id)
}

/** Without the records of a visit's carers and client there are no names. */
export function fetchMissingPeople(records: readonly Partial<VisitRecord>[]) {
  const carerIds = records.flatMap(({ nurse_id, additionalUsers }) => [nurse_id, ...(additionalUsers ?? [])])
  fetchMissing(vl.nurseCollection, carerIds)
  // Contacts have none but their own, and the phone keeps its clients elsewhere.
  if (vl.phoneApp || userRoleContact()) return
  fetchMissing(
    vl.clientCollection,
    records.map(({ client_id }) => client_id),
  )
}
