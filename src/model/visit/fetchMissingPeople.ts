import { trackFault } from '../../common/errorReports'
import { RequestError } from '../../common/http'
import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import type { FetchingCollection } from '../FetchingCollection'
import type { VisitRecord } from './VisitRecord'

/** People whom the back end refuses to this user. They must not be requested again on every load. */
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

/** Fetches people whom a colleague has added since the list was loaded. A list that is still loading will contain them anyway. */
export function fetchMissing(
  list: FetchingCollection<any> | null | undefined,
  ids: (number | null | undefined)[],
) {
  if (list?.fetchTime == null) return
  for (const id of new Set(ids))
    if (id && !list.get(id) && !refused.get(list)?.has(id)) void fetchOne(list, id)
}

/** Fetches a visit's carers and client if they are missing, because their names couldn't be shown otherwise. */
export function fetchMissingPeople(records: readonly Partial<VisitRecord>[]) {
  const carerIds = records.flatMap(({ nurse_id, additionalUsers }) => [nurse_id, ...(additionalUsers ?? [])])
  fetchMissing(vl.nurseCollection, carerIds)
  // Contacts only have their own clients, and the phone stores its clients elsewhere.
  if (vl.phoneApp || userRoleContact()) return
  fetchMissing(
    vl.clientCollection,
    records.map(({ client_id }) => client_id),
  )
}
