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

/** A sheet for each carer who has visits, both in order. Who comes as an additional carer has them too. */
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

/** Start and end by the organisation's clock: carers go by the paper, whatever zone the browser is in that prints it. */
export const getTimes = (visit: Visit): [start: number, end: number] => [
  onCompanyClock(visit.getStartTime()!),
  onCompanyClock(visit.getEndTime()!),
]

/** Whether the client is absent then. A visit also counts as interrupted when one of its carers is. */
export const isAway = (client: Client, visit: Visit) =>
  client
    .get('interruptions')
    .some(
      ({ startTime, endTime }) =>
        (startTime ?? 0) < visit.getEndTime()! && (endTime ?? Infinity) > visit.getStartTime()!,
    )
