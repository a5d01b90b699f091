import { t } from '../../../common/texts'
import type { ShareRecord } from '../../../model/report/VisitReport'
import { countColumn, hoursColumn, personColumn, type ReportColumn } from '../frame'
import type { Subject } from '../requests'
import { plannedMinutes, reportedMinutes } from './visitColumns'

export interface PersonTotals {
  person: number
  visits: number
  planned: number
  reported: number
  billed: number
}

/** Identifies the visit of a row. A visit that nobody has changed has no id yet. */
const visitOf = ({ visitId, seriesId, plannedStartTime }: ShareRecord) =>
  visitId ?? `${seriesId}/${plannedStartTime}`

export const keyOfShare = (share: ShareRecord) => `${visitOf(share)}/${share.nurseId}`

const isDone = ({ status, billedByHand }: ShareRecord) =>
  status === 'OK' || (billedByHand && status !== 'CANCELLED')

/**
 * The totals of each person's visits. They count the visits that are done, as in the summary, or all visits if none is
 * done. A visit by two carers counts once for the client.
 */
export function totalsByPerson(shares: readonly ShareRecord[], by: Subject): PersonTotals[] {
  const totals = new Map<number, PersonTotals>()
  const counted = new Set<string>()
  const addsOnlyDone = shares.some(isDone)
  for (const share of shares) {
    const person = by === 'client' ? share.clientId : share.nurseId
    if (person === null) continue
    let sum = totals.get(person)
    if (!sum) totals.set(person, (sum = { person, visits: 0, planned: 0, reported: 0, billed: 0 }))
    sum.billed += share.billed
    const isCounted = !addsOnlyDone || isDone(share)
    // A carer who was there before the visit was cancelled has worked.
    const isWork = isCounted || (by === 'carer' && share.status === 'CANCELLED')
    if (isWork) sum.reported += reportedMinutes(share) ?? 0
    if (!isCounted) continue
    const visit = `${person}/${visitOf(share)}`
    if (!counted.has(visit)) sum.visits++
    counted.add(visit)
    sum.planned += plannedMinutes(share) ?? 0
  }
  return [...totals.values()]
}

export const totalColumns = (by: Subject): ReportColumn<PersonTotals>[] => [
  personColumn(by, ({ person }) => person),
  countColumn('visits', t('reports.visits'), ({ visits }) => visits),
  hoursColumn('planned', t('reports.planned'), ({ planned }) => planned),
  hoursColumn('reported', t('reports.reported'), ({ reported }) => reported),
  hoursColumn('billed', t('reports.billed'), ({ billed }) => billed),
]
