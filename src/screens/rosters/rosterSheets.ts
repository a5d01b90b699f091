import type { Client } from '../../model/client/Client'
import type { Nurse } from '../../model/user/Nurse'
import type { Visit } from '../../model/visit/Visit'

export interface RosterSheet {
  carer: Nurse
  visits: Visit[]
}

interface Asked {
  teamId: number | null
  nurseId: number | null
}

/** A sheet for each carer who is asked for and has visits, both in order. Who comes as an additional carer has them too. */
export function makeSheets(
  visits: readonly Visit[],
  carers: Iterable<Nurse>,
  { teamId, nurseId }: Asked,
): RosterSheet[] {
  const inOrder = visits.toSorted((one, other) => (one.getStartTime() ?? 0) - (other.getStartTime() ?? 0))
  return [...carers]
    .filter(
      ({ id, attributes }) =>
        (nurseId === null || id === nurseId) &&
        (teamId === null || (attributes.teamsForNurse ?? []).includes(teamId)),
    )
    .map((carer) => ({ carer, visits: inOrder.filter((visit) => visit.allocatedToUser(carer.id)) }))
    .filter((sheet) => sheet.visits.length > 0)
    .toSorted((one, other) => one.carer.getFullName().localeCompare(other.carer.getFullName()))
}

/** Whether the client is absent then. A visit also counts as interrupted when one of its carers is. */
export const isAway = (client: Client, visit: Visit) =>
  client
    .get('interruptions')
    .some(
      ({ startTime, endTime }) =>
        (startTime ?? 0) < visit.getEndTime()! && (endTime ?? Infinity) > visit.getStartTime()!,
    )
