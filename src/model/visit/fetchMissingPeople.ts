import { trackFault } from '../../common/errorReports'
import { userRoleContact } from '../../common/signedIn'
import { vl } from '../../common/vl'
import type { FetchingCollection } from '../FetchingCollection'
import type { VisitRecord } from './VisitRecord'

/** Whom a colleague has taken in since the list was loaded. While it is being loaded, they are on their way. */
export function fetchMissing(
  list: FetchingCollection<any> | null | undefined,
  ids: (number | null | undefined)[],
) {
  if (list?.fetchTime == null) return
  for (const id of new Set(ids)) if (id && !list.get(id)) list.getOrFetch(id).catch(trackFault)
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
