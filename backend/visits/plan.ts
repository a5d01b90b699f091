import { TIME_DAY } from '../../src/common/constants'
import type { NamedAddressRecord } from '../../src/model/address/AddressRecord'
import { emptyAddress, namedAddressFrom } from '../address'
import { asNumber, kept, readFields, readSome, type Readers } from '../fields'
import { illegal } from '../refusal'
import { type Body, idFrom, idsFrom, instantFrom } from '../wire'
import { asNullableText, type Documented, type Writer, withDocumentation, withReport } from './documentation'
import { planOf, type Slot, type Visit, withCarers } from './Visit'
import { isBegun } from './whoWasThere'

/** Reads what the office plans from a whole visit. */

const asPlace = (value: unknown): NamedAddressRecord | null =>
  value && typeof value === 'object' && Object.keys(value).length
    ? namedAddressFrom(value, { ...emptyAddress(), nameFI: '', nameEN: '' })
    : null

/**
 * Read one by one in `withWholeRecord`. What carers document belongs in `VisitDocumentation`: phones can't change the
 * fields below.
 */
type Apart = Documented | 'nurse_id' | 'additionalUsers' | 'additionalNurseActivities' | 'recurrenceInfo'

const planned: Readers<Omit<Visit, Apart>> = {
  client_id: idFrom,
  requiredUsers: asNumber,
  requiredCompliances: idsFrom,
  plannedStartTime: instantFrom,
  plannedEndTime: instantFrom,
  description: asNullableText,
  visitTypeId: idFrom,
  serviceFormId: idFrom,
  visitTimeTypeIds: (value: unknown) => (value === null ? null : idsFrom(value)),
  billableTime: asNumber,
  taskType: (value: unknown, stored: Visit['taskType']): Visit['taskType'] => {
    if (value === null) return stored
    return readFields(value, stored, {
      type: kept,
      taskName: asNullableText,
      visitPlannedLocation: asPlace,
    })
  },
  id: kept,
  defaultVisitTypeId: kept,
  defaultServiceFormId: kept,
  verificationError: kept,
  revisionTimestamp: kept,
  revisionUserId: kept,
  mainCarerRevisionTimestamp: kept,
  newClientInfo: kept,
  draftedAt: kept,
  documentedAt: kept,
  reportedBy: kept,
  writers: kept,
  heard: kept,
  saidOfParts: kept,
  isReporting: kept,
  deletedAt: kept,
}

const slot: Readers<Slot> = {
  slotStartTime: (value: unknown, stored: number) => instantFrom(value) ?? stored,
  slotEndTime: (value: unknown, stored: number) => instantFrom(value) ?? stored,
  duration: (value: unknown, stored: number) => asNumber(value) || stored,
  preferredCarerId: idFrom,
  recurrenceId: kept,
  origSlotStart: kept,
}

/** Applies a whole record from the office to a visit. */
export function withWholeRecord(visit: Visit, sent: Body, writer: Writer): Visit {
  const seen = instantFrom(sent.revisionTimestamp)
  // Keep what was reported since the office read the visit: a start, an end, a value or a cancellation.
  const isNewer = (at: number | null | undefined) => seen !== null && (at ?? 0) > seen
  const outdated = isNewer(visit.documentedAt)
  const carerId = visit.nurse_id ?? idFrom(sent.nurse_id) ?? 0
  const status = outdated && visit.status !== 'NOT_STARTED' ? visit.status : sent.status
  // A visit under way is never planned again.
  const former = { ...visit, status: isBegun(visit) ? undefined : visit.status }
  const change = outdated
    ? { sent: { status, cancellation: sent.cancellation }, former: {} }
    : { sent, former }
  const next = readSome(sent, withDocumentation(visit, change, writer, carerId).next, planned)
  if (sent.services !== undefined && !outdated) next.services = [...new Set(idsFrom(sent.services))]
  next.recurrenceInfo = readFields<Slot>(sent.recurrenceInfo ?? {}, visit.recurrenceInfo, slot)
  const reports: Body[] = Array.isArray(sent.additionalNurseActivities) ? sent.additionalNurseActivities : []
  next.additionalNurseActivities = visit.additionalNurseActivities.map((activity) => {
    const report = reports.find((one) => idFrom(one.id) === activity.id)
    return report && !isNewer(activity.revisionTimestamp) ? withReport(activity, report) : activity
  })
  return withSentCarers(next, sent)
}

export const withSentCarers = (visit: Visit, sent: Body) =>
  withCarers(visit, [
    sent.nurse_id === undefined ? visit.nurse_id : idFrom(sent.nurse_id),
    ...(sent.additionalUsers === undefined ? visit.additionalUsers : idsFrom(sent.additionalUsers)),
  ])

/** Whether two visits have the same plan, which includes neither carers nor documentation. */
export function isSamePlan(one: Visit, other: Visit) {
  const comparable = (visit: Visit) => {
    const plan = planOf(visit)
    const sorted = (ids: number[]) => ids.toSorted((first, second) => first - second)
    return JSON.stringify({
      ...plan,
      description: plan.description || null,
      services: sorted(plan.services),
      requiredCompliances: sorted(plan.requiredCompliances),
    })
  }
  return comparable(one) === comparable(other)
}

/** A visit longer than a month is a mistake, and a series of them would fill every day. */
export const longestAllowed = 31 * TIME_DAY

export function checkTimes({ plannedStartTime, plannedEndTime, recurrenceInfo }: Visit) {
  const isWrong = (start: number | null, end: number | null) =>
    start !== null && end !== null && (end <= start || end - start > longestAllowed)
  const { slotStartTime, slotEndTime, duration } = recurrenceInfo
  if (isWrong(plannedStartTime, plannedEndTime) || isWrong(slotStartTime, slotEndTime) || duration <= 0)
    throw illegal('The visit must end after its start, within a month')
}
