import { compareStructural } from 'mobx'
import { getDateStart } from '../common/dates'
import { sameId } from '../common/sameId'
import { isMarkOf, marksIn } from '../model/service/medicineMark'
import type { ServiceCollection } from '../model/service/ServiceCollection'
import type { ServiceValueMedicineRecord, ServiceValueRecord } from '../model/service/ServiceRecord'
import { ServiceValueCollection } from '../model/service/ServiceValueCollection'
import { isOfEarlierPlan } from '../model/visit/constants'
import { Visit } from '../model/visit/Visit'
import {
  presenceFields,
  type AdditionalNurseActivityRecord,
  type VisitDocumentation,
  type VisitRecord,
  type VisitStatus,
} from '../model/visit/VisitRecord'
import { isVisitQueued } from './isUnderWay'
import type { QueuedSaves } from './PouchSaveManager'

/**
 * The visit as this carer's phone keeps it after an answer of the back end. `copy` is what the phone has, if anything. A visit that
 * nobody has documented is replaced. Otherwise the documentation stays and takes over the plan.
 */
export function mergeAnswer(
  copy: VisitRecord | undefined,
  received: VisitRecord,
  queued: QueuedSaves,
  catalogue: ServiceCollection | null | undefined,
  carerId: number | null,
): VisitRecord {
  const server = { ...withQueuedParts(received, queued), before: {} }
  const unsent = queued.get(`visits/${server.id}`)
  const phone = copy ?? (unsent?.data as VisitRecord | undefined)
  if (!phone) return server
  const isDocumented = !new Visit(phone).safeForFullUpdate() || isVisitQueued(phone, queued)
  if (!isDocumented) return { ...phone, ...server }
  const isOwnWork = sameId(phone.nurse_id, carerId) && (!!unsent || new Visit(phone).isStarted())
  // Everything except an additional carer's own part is the main carer's, whose doses must show here too.
  if (!isOwnWork && !unsent && (isHelper(phone, carerId) || isHelper(server, carerId)))
    return mergeHelpersVisit(phone, server, carerId)
  // Without the catalogue, the next poll tries again.
  if (catalogue === undefined) return phone
  const merged = mergeVisit(phone, server, catalogue)
  // The carer who began the visit ends it and is credited with it, even if the office has since given it to a colleague.
  if (isOwnWork) return withOwnCarer(merged, carerId)
  return sameId(phone.nurse_id, server.nurse_id) ? merged : withPresenceOf(server, merged)
}

/** All fields except those that the phone keeps as they are and those that are merged below. */
type Planned = Exclude<
  keyof VisitRecord,
  | keyof VisitDocumentation
  | 'additionalNurseActivities'
  | 'before'
  | 'billableTime'
  | 'client_id'
  | 'draftedAt'
  | 'id'
  | 'mainCarerRevisionTimestamp'
  | 'newClientInfo'
  | 'notify'
  | 'requiredUsers'
  | 'revisionTimestamp'
  | 'serviceValues'
  | 'services'
  | 'visitSlot_id'
  | 'visitTimeTypeIds'
>

/** The fields that the office decides, even while the carer documents the visit. */
const plan = Object.keys({
  additionalUsers: true,
  defaultServiceFormId: true,
  defaultVisitTypeId: true,
  description: true,
  nurse_id: true,
  plannedEndTime: true,
  plannedStartTime: true,
  recurrenceInfo: true,
  requiredCompliances: true,
  revisionUserId: true,
  serviceFormId: true,
  taskType: true,
  verificationError: true,
  visitTypeId: true,
} satisfies Record<Planned, true>) as Planned[]

/**
 * Merges the back end's plan, newer service states and doses marked by other carers into a visit that a carer documents.
 * Everything that the carer records stays as it is on the phone.
 */
export function mergeVisit(
  phone: VisitRecord,
  server: VisitRecord,
  catalogue: ServiceCollection | null,
): VisitRecord {
  const own = phone.services ?? []
  const services = [...own, ...(server.services ?? []).filter((id) => !own.some((one) => sameId(one, id)))]
  const serviceValues = withNewerStates(phone.serviceValues, server.serviceValues, services, catalogue)
  return {
    ...phone,
    ...(Object.fromEntries(plan.map((name) => [name, server[name]])) as Pick<VisitRecord, Planned>),
    // If the back end was restored from an older copy, the later timestamp shows it what it lacks.
    revisionTimestamp: Math.max(server.revisionTimestamp ?? 0, phone.revisionTimestamp ?? 0) || null,
    additionalUsers: server.additionalUsers ?? [],
    requiredUsers: server.requiredUsers ?? server.recurrenceInfo?.recurrence?.requiredUsers,
    services,
    serviceValues: withMarksOfOthers(serviceValues, server.serviceValues, phone.nurse_id),
  }
}

/** The visit for its next carer. The previous carer's times are sent to the back end separately. */
const withPresenceOf = (server: VisitRecord, merged: VisitRecord): VisitRecord => ({
  ...merged,
  ...(Object.fromEntries(presenceFields.map((name) => [name, server[name]])) as Pick<
    VisitRecord,
    (typeof presenceFields)[number]
  >),
  resumedAt: server.resumedAt ?? null,
  cancellation: server.cancellation,
})

/** The visit with this phone's carer as its main carer. */
const withOwnCarer = (merged: VisitRecord, carerId: number | null): VisitRecord => ({
  ...merged,
  nurse_id: carerId,
  additionalUsers: merged.additionalUsers.filter((id) => !sameId(id, carerId)),
})

const steps: VisitStatus[] = ['NOT_STARTED', 'STARTED', 'OK']
const stepOf = ({ status }: { status: VisitStatus }) => steps.indexOf(status === 'RESTARTED' ? 'OK' : status)
/** A finished visit can be reopened and finished any number of times. The phone's state is then the newer one. */
const isPhoneAhead = (server: { status: VisitStatus }, phone: { status: VisitStatus }) =>
  server.status !== phone.status && stepOf(server) <= stepOf(phone)

/** Adds additional carers' reports that the back end doesn't have yet to a fetched visit. */
export const withQueuedParts = (visit: VisitRecord, queued: QueuedSaves): VisitRecord => ({
  ...visit,
  additionalNurseActivities: (visit.additionalNurseActivities ?? []).map((part) => {
    const save = queued.get(`api/v1/additionalNurseActivity/${part.id}`)
    const reported = save?.data as AdditionalNurseActivityRecord | undefined
    return reported && isPhoneAhead(part, reported) ? reported : part
  }),
})

/** Whether the carer only helps on the visit. Everything except their own part is documented by somebody else. */
const isHelper = ({ nurse_id, additionalUsers }: VisitRecord, carerId: number | null) =>
  !sameId(nurse_id, carerId) && !!additionalUsers?.some((id) => sameId(id, carerId))

/** The main carer's state of the visit, with what the additional carer has reported here. */
export function mergeHelpersVisit(
  phone: VisitRecord,
  server: VisitRecord,
  carerId: number | null,
): VisitRecord {
  const isOwn = ({ nurseId }: AdditionalNurseActivityRecord) => sameId(nurseId, carerId)
  const own = phone.additionalNurseActivities?.find(isOwn)
  const merged = { ...phone, ...server }
  if (!own) return merged
  if (sameId(server.nurse_id, carerId)) {
    // The additional carer is the main one now, and the back end may not have the report yet.
    if (!isPhoneAhead(server, own)) return merged
    const { status, startTime, endTime } = own
    const resumedAt = endTime === null ? startTime : null
    return {
      ...merged,
      status,
      actualStartTime: startTime,
      actualEndTime: endTime,
      duration: null,
      resumedAt,
    }
  }
  const parts = server.additionalNurseActivities ?? []
  const isKnown = parts.some(isOwn)
  // The back end has set such a report aside, because an additional carer is needed again.
  const isOpenAgain =
    own.status === 'OK' &&
    isOfEarlierPlan(own.startTime, server.plannedStartTime, server.actualStartTime, (time) =>
      getDateStart(time).getTime(),
    )
  return {
    ...merged,
    additionalNurseActivities: [
      ...parts.map((part) => (isOwn(part) && !isOpenAgain ? own : part)),
      // A carer who was removed while at work can still report when they left.
      ...(isKnown || own.status === 'NOT_STARTED' ? [] : [own]),
    ],
  }
}

/** Carers only mark the doses that they give. Only the back end knows the doses of the other carers on a visit. */
function withMarksOfOthers(
  phone: VisitRecord['serviceValues'],
  server: VisitRecord['serviceValues'],
  carerId: number | null,
) {
  let values = phone
  for (const value of server ?? []) {
    const isOthers = (mark: ServiceValueMedicineRecord) => !isMarkOf(mark, carerId)
    const isSameElement = ({ serviceElementId }: ServiceValueRecord) =>
      sameId(serviceElementId, value.serviceElementId)
    const known = values?.find(isSameElement)
    const marks = marksIn(known?.value) ?? []
    const others = marksIn(value.value)?.filter(isOthers) ?? []
    if (compareStructural(marks.filter(isOthers), others)) continue
    const joined = JSON.stringify([...marks.filter((mark) => !isOthers(mark)), ...others])
    values = [...(values ?? []).filter((one) => one !== known), { ...(known ?? value), value: joined }]
  }
  return values
}

/** External systems report the state of some services through the back end. Services missing from the catalogue have no state. */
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
