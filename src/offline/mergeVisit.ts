import { sameId } from '../common/sameId'
import type { ServiceCollection } from '../model/service/ServiceCollection'
import { ServiceValueCollection } from '../model/service/ServiceValueCollection'
import type { VisitRecord } from '../model/visit/VisitRecord'

/** What the office decides of a visit, also while the carer documents it. */
const plan = [
  'additionalUsers',
  'defaultServiceFormId',
  'defaultVisitTypeId',
  'description',
  'nurse_id',
  'plannedEndTime',
  'plannedStartTime',
  'recurrenceInfo',
  'requiredCompliances',
  'revisionTimestamp',
  'revisionUserId',
  'serviceFormId',
  'taskType',
  'verificationError',
  'visitTypeId',
] as const satisfies (keyof VisitRecord)[]

/**
 * A visit that a carer documents, with the back end's plan and newer states of its services. All that the carer records
 * stays as it is on the phone.
 */
export function mergeVisit(
  phone: VisitRecord,
  server: VisitRecord,
  catalogue: ServiceCollection | null,
): VisitRecord {
  const own = phone.services ?? []
  const services = [...own, ...(server.services ?? []).filter((id) => !own.some((one) => sameId(one, id)))]
  return {
    ...phone,
    ...(Object.fromEntries(plan.map((name) => [name, server[name]])) as Pick<
      VisitRecord,
      (typeof plan)[number]
    >),
    additionalUsers: server.additionalUsers ?? [],
    requiredUsers: server.requiredUsers ?? server.recurrenceInfo?.recurrence?.requiredUsers,
    services,
    serviceValues: withNewerStates(phone.serviceValues, server.serviceValues, services, catalogue),
  }
}

/** Whether the carer only helps on the visit: all but the own part is documented by somebody else. */
export const isHelper = ({ nurse_id, additionalUsers }: VisitRecord, carerId: number | null) =>
  !sameId(nurse_id, carerId) && !!additionalUsers?.some((id) => sameId(id, carerId))

/** The main carer's state of the visit, with what the helping carer has reported here. */
export function mergeHelpersVisit(
  phone: VisitRecord,
  server: VisitRecord,
  carerId: number | null,
): VisitRecord {
  const own = phone.additionalNurseActivities?.find((activity) => sameId(activity.nurseId, carerId))
  return {
    ...phone,
    ...server,
    additionalNurseActivities: (server.additionalNurseActivities ?? []).map((activity) =>
      own && sameId(activity.nurseId, carerId) ? own : activity,
    ),
  }
}

/** Systems outside report the state of some services through the back end; a service that the catalogue lacks has none. */
function withNewerStates(
  phone: VisitRecord['serviceValues'],
  server: VisitRecord['serviceValues'],
  services: number[],
  catalogue: ServiceCollection | null,
) {
  const elements = services.flatMap((id) => catalogue?.get(id)?.getStatusElements() ?? []).map(({ id }) => id)
  const values = new ServiceValueCollection(phone ?? [])
  let isChanged = false
  for (const state of new ServiceValueCollection(server ?? [])) {
    const elementId = state.get('serviceElementId')
    if (!elements.some((id) => sameId(id, elementId))) continue
    const known = values.find((value) => sameId(value.get('serviceElementId'), elementId))
    if (!known || (state.get('timestamp') ?? -Infinity) <= (known.get('timestamp') ?? -Infinity)) continue
    known.set({ timestamp: state.get('timestamp'), value: state.getValue(), id: state.id })
    isChanged = true
  }
  return isChanged ? values.toJSON() : phone
}
