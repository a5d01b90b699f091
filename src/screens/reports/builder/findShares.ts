import type { ShareRecord } from '../../../model/report/VisitReport'
import { findRows, type Column } from '../../../ui/table'

/** Records belong to the visit. With two carers, only its first row shows them, or sums would count them twice. */
function recordedOnce(shares: readonly ShareRecord[]) {
  const visits = new Set<number>()
  return shares.map((share) => {
    if (share.visitId === null || !visits.has(share.visitId)) {
      if (share.visitId !== null) visits.add(share.visitId)
      return share
    }
    return { ...share, notes: null, serviceValues: [] }
  })
}

/** The rows that contain every word of the search. The first one found of each visit shows what was recorded. */
export function findShares(
  shares: readonly ShareRecord[],
  columns: readonly Column<ShareRecord>[],
  search: string,
) {
  const find = (rows: readonly ShareRecord[]) => findRows(rows, columns, search)
  // The second search leaves out the rows that were only found by records that they no longer show.
  return find(recordedOnce(find(shares)))
}
