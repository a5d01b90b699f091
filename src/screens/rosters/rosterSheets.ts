import { compareTexts } from '../../common/compareTexts'
import { onCompanyClock } from '../../common/dates'
import type { Client } from '../../model/client/Client'
import type { Nurse } from '../../model/user/Nurse'
import { Visit } from '../../model/visit/Visit'
import type { RosterVisitRecord } from '../../model/visit/VisitRecord'

export interface RosterSheet {
  carer: Nurse
  visits: Visit[]
}

/** A sheet for each carer with visits, including additional carers. Sorted by name, and the visits by time. */
export function makeSheets(records: readonly RosterVisitRecord[], carers: Iterable<Nurse>): RosterSheet[] {
  const inOrder = records
    .map(({ sheetsOf, ...record }) => ({ sheetsOf, visit: new Visit(record) }))
    .toSorted((one, other) => (one.visit.getStartTime() ?? 0) - (other.visit.getStartTime() ?? 0))
  return [...carers]
    .map((carer) => ({
      carer,
      visits: inOrder.filter(({ sheetsOf }) => sheetsOf.includes(carer.id!)).map(({ visit }) => visit),
    }))
    .filter((sheet) => sheet.visits.length > 0)
    .toSorted((one, other) => compareTexts(one.carer.getFullName(), other.carer.getFullName()))
}

/** Start and end in the organisation's time zone: carers follow the paper, wherever it was printed. */
export const getTimes = (visit: Visit): [start: number, end: number] => [
  onCompanyClock(visit.getStartTime()!),
  onCompanyClock(visit.getEndTime()!),
]

/** Whether the client is absent during the visit. The visit's own mark isn't enough: it also covers absent carers. */
export const isAway = (client: Client, visit: Visit) =>
  client
    .get('interruptions')
    .some(
      ({ startTime, endTime }) =>
        (startTime ?? 0) < visit.getEndTime()! && (endTime ?? Infinity) > visit.getStartTime()!,
    )
