import { joinTexts } from '../../src/common/joinTexts'
import type { ServiceElementUiType, ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import {
  cancellationReasons,
  presenceFields,
  visitStatuses,
  type AdditionalNurseActivityRecord,
  type CancellationRecord,
  type SleepInRecord,
  type VisitDocumentation,
  type VisitFeatureRecord,
  type VisitRecord,
  type VisitStatus,
} from '../../src/model/visit/VisitRecord'
import { noCancellation } from '../../src/model/visit/visitDefaults'
import { asFlag, asListOf, asNumber, asOneOf, readFields, readSome, type Readers } from '../fields'
import { type Body, cutText, idFrom, instantFrom, recordFrom, text, written } from '../wire'
import { joinMarks } from './medicineMarks'
import type { Visit } from './Visit'
import { isBegun } from './whoWasThere'

/** What carers report about a visit: the only data that a queued save may change. */

export const asNullableText = (value: unknown) => (value === null ? null : text(value))

/** The phone allows 65,535 characters; notes from two phones may be joined. */
const longestNotes = 200_000
/** For texts of carers: if two write in the same field, their texts are joined. */
const asNotes = (value: unknown) => (value === null ? null : cutText(value, longestNotes))

/** Leaves out a feature that can't be read: refusing it would block the carer's notes for good. */
function readFeature(entry: unknown): VisitFeatureRecord[] {
  try {
    const { featureType = null, checked = null, wakingHours = null } = recordFrom<SleepInRecord>(entry)
    const feature: SleepInRecord = {
      featureType: asNullableText(featureType),
      checked: checked === null ? null : asFlag(checked),
      wakingHours: asNullableText(wakingHours),
    }
    return [feature]
  } catch {
    return []
  }
}
const asStatus = asOneOf(...visitStatuses)
const asReason = asOneOf(...cancellationReasons)
const asCoordinate = (value: unknown) => asNumber(value) ?? 0

/** Read one by one in `withDocumentation`. */
type Apart = 'status' | 'resumedAt' | 'cancellation'

const reported = {
  actualStartTime: instantFrom,
  actualEndTime: instantFrom,
  userStartTime: instantFrom,
  userEndTime: instantFrom,
  measuredStartTime: instantFrom,
  measuredEndTime: instantFrom,
  notes: asNotes,
  actualHourNotes: asNotes,
  features: (value: unknown) => (Array.isArray(value) ? value.flatMap(readFeature) : []),
  duration: asNumber,
  visitLocation: (value: unknown, stored: VisitRecord['visitLocation']) =>
    value === null
      ? stored
      : readFields(value, stored, {
          startLocationLat: asCoordinate,
          startLocationLon: asCoordinate,
          startLocationAccuracy: asCoordinate,
          endLocationLat: asCoordinate,
          endLocationLon: asCoordinate,
          endLocationAccuracy: asCoordinate,
        }),
} satisfies Readers<Omit<VisitDocumentation, Apart>>
const joinedTexts = Object.entries(reported).flatMap(([name, read]) =>
  read === asNotes ? [name as 'notes'] : [],
)

/** The fields that come with the documentation. */
export type Documented = keyof VisitDocumentation | 'services' | 'serviceValues'

/** What a save changes in the documentation. */
export interface Change {
  /** Only the changed fields, and the values of changed elements. */
  sent: Body
  /** Their previous contents, as the phone knew them; unknown where a field is missing. */
  former: Body
}

export interface Writer {
  person: VisitRecord['cancellation']['cancellationUserId']
  now: number
  elementType: (elementId: number) => ServiceElementUiType | undefined
}

/** Whether the sent status is older than the stored one. A start isn't behind a cancellation: the carer was there after all. */
const isBehind = (sent: VisitStatus, stored: VisitStatus) =>
  sent !== stored && (sent === 'NOT_STARTED' || (sent === 'STARTED' && isBegun({ status: stored })))

const isEmpty = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === 0 ||
  (Array.isArray(value) && !value.length)

/** Keeps what is stored, and takes what it lacks from the other. */
function filled<T extends object>(stored: T, other: T): T {
  const entries = Object.entries(other).filter(([key]) => isEmpty(stored[key as keyof T]))
  return { ...stored, ...Object.fromEntries(entries) }
}

/** A record without its empty fields. */
const filledFields = (record: object | null): Body =>
  Object.fromEntries(Object.entries(record ?? {}).filter(([, value]) => !isEmpty(value)))

/** A copy that doesn't name its changes: all fields with a value count as changed, and nothing is emptied. */
export function changeOfWhole(copy: Body): Change {
  const sent = filledFields(copy)
  if (copy.visitLocation) sent.visitLocation = filledFields(copy.visitLocation)
  if (Array.isArray(copy.serviceValues))
    sent.serviceValues = copy.serviceValues.filter((entry: Body | null) => (entry?.value ?? '') !== '')
  return { sent, former: {} }
}

const ofPresence: readonly string[] = presenceFields

/** The change without anything about when the carer was there. */
export const withoutPresence = ({ sent, former }: Change): Change => ({
  sent: Object.fromEntries(Object.entries(sent).filter(([name]) => !ofPresence.includes(name))),
  former,
})
/** The change with everything that the copy says about when the carer was there. */
export const withWholePresence = ({ sent, former }: Change, copy: Body): Change => ({
  sent: { ...sent, ...Object.fromEntries(ofPresence.map((name) => [name, copy[name]])) },
  former,
})
export const tellsPresence = ({ sent }: Change) => ofPresence.some((name) => sent[name] !== undefined)

/**
 * Applies a save to the visit and joins it with what others have changed too. `outdone` holds values that gave way to
 * later ones.
 */
export function withDocumentation(visit: Visit, change: Change, writer: Writer, carerId: number) {
  const { sent, former } = change
  const status = sent.status == null ? visit.status : asStatus(sent.status)
  // The carer didn't know of the later status yet: such a save only fills gaps.
  const isOld = isBehind(status, visit.status) && former.status !== visit.status
  const read = readSome<Visit>(sent, visit, reported)
  // A paused visit is sent without `resumedAt`.
  if (sent.duration !== undefined || 'resumedAt' in sent)
    read.resumedAt = instantFrom(sent.resumedAt) ?? undefined
  const next = isOld ? filled(visit, read) : { ...read, status }
  for (const name of joinedTexts)
    if (sent[name] !== undefined)
      next[name] = joinTexts(visit[name], asNotes(sent[name]), former[name] && asNotes(former[name]))
  next.cancellation = next.status === 'CANCELLED' ? cancelled(visit, sent, writer) : noCancellation()
  const { values, outdone } = joinValues(visit, change, writer.elementType, carerId)
  next.serviceValues = values
  return { next, outdone }
}

/** Keeps who cancelled first, and when, if the same save arrives again. */
export function cancelled(visit: Visit, sent: Body, { person, now }: Writer): CancellationRecord {
  const { cancellationReason, cancellationNotes } = sent.cancellation ?? {}
  const first =
    visit.status === 'CANCELLED'
      ? visit.cancellation
      : { ...noCancellation(), cancellationUserId: person, cancellationTimestamp: now }
  return {
    ...first,
    cancellationReason: cancellationReason ? asReason(cancellationReason) : first.cancellationReason,
    cancellationNotes:
      cancellationNotes == null ? first.cancellationNotes : written(cancellationNotes).slice(0, 1000),
  }
}

/** Texts and numbers aren't converted: every screen reads them as they were sent. */
export const asValues = asListOf((entry) => {
  const value = recordFrom<ServiceValueRecord>(entry)
  written(value.value ?? '')
  return value
})

/**
 * Phones send one value per element, except photos. Joining long texts again and again would hold up everybody's
 * requests.
 */
const mostOfElement = 3
/** The longest values are signatures, at most half this length. Values are sent with every list of visits. */
const longestValue = 1_000_000

type Recorded = Pick<ServiceValueRecord, 'value' | 'timestamp'>
const nothing: Recorded = { value: null, timestamp: null }
const isSameValue = (one: Recorded, other: Recorded) =>
  String(one.value ?? '') === String(other.value ?? '') &&
  instantFrom(one.timestamp) === instantFrom(other.timestamp)

/**
 * The element of a sent value, and the place of the stored value that it replaces. The phone never learns the ids of its
 * values and always sends null, so that is the value of the same element. Photos are matched by id or by picture.
 */
function findStored(
  values: ServiceValueRecord[],
  entry: Partial<ServiceValueRecord>,
  elementType: Writer['elementType'],
) {
  const id = idFrom(entry.id)
  const byId = id === null ? -1 : values.findIndex((value) => value.id === id)
  const elementId = values[byId]?.serviceElementId ?? idFrom(entry.serviceElementId)
  const type = elementId === null ? undefined : elementType(elementId)
  const isSame = (value: ServiceValueRecord) =>
    value.serviceElementId === elementId &&
    (type !== 'IMAGE' || (id === null && String(value.value) === String(entry.value)))
  return { elementId, type, place: byId >= 0 ? byId : values.findIndex(isSame) }
}

/** An element's value as stored, as sent, and as its carer knew it before; `former` is missing if the save doesn't say that. */
interface Versions {
  stored: Recorded
  sent: Recorded
  former: Recorded | undefined
}

/** Joins texts and medicine lists. Of other values that two carers recorded independently, the later one counts. */
function joinVersions(
  type: ServiceElementUiType | undefined,
  { stored, sent, former }: Versions,
  carerId: number,
  mainCarerId: number,
): { next: Recorded; outdone?: Recorded } {
  if (type === 'TEXTFIELD') {
    const value = joinTexts(asNotes(stored.value), asNotes(sent.value), former && asNotes(former.value))
    return { next: { ...sent, value } }
  }
  if (type === 'MEDICINELIST') {
    const value = joinMarks(stored.value, sent.value, former?.value, carerId, mainCarerId)
    return { next: { value, timestamp: Math.max(stored.timestamp ?? 0, sent.timestamp ?? 0) || null } }
  }
  if ((stored.value ?? '') === '' || isSameValue(stored, former ?? sent)) return { next: sent }
  const isLater = (sent.timestamp ?? 0) > (stored.timestamp ?? 0)
  const [next, outdone] = isLater ? [sent, stored] : [stored, sent]
  // A save that doesn't say what it has changed may arrive again and again.
  return former && !isSameValue(stored, sent) ? { next, outdone } : { next }
}

/** Applies the sent values to those of the visit. `outdone` holds the values that gave way to later ones. */
function joinValues(
  { serviceValues, nurse_id }: Visit,
  { sent, former }: Change,
  elementType: Writer['elementType'],
  carerId: number,
) {
  const values = [...serviceValues]
  const outdone: ServiceValueRecord[] = []
  const counts = new Map<number, number>()
  for (const entry of asValues(sent.serviceValues ?? null)) {
    const { elementId, type, place } = findStored(values, entry, elementType)
    if (elementId === null) continue
    const count = (counts.get(elementId) ?? 0) + 1
    counts.set(elementId, count)
    if (type !== 'IMAGE' && count > mostOfElement) continue
    if (String(entry.value ?? '').length > longestValue) continue
    const stored = values[place]
    // Only other systems report a state.
    if (type === 'STATUS' && stored) continue
    const value = type === 'STATUS' ? '' : (entry.value ?? null)
    const ofElement = (one: ServiceValueRecord) => idFrom(one.serviceElementId) === elementId
    const versions: Versions = {
      stored: stored ?? nothing,
      sent: { value, timestamp: instantFrom(entry.timestamp) },
      former: former.serviceValues && (former.serviceValues.find(ofElement) ?? nothing),
    }
    const joined = joinVersions(type, versions, carerId, nurse_id ?? carerId)
    if (joined.outdone) outdone.push({ ...stored!, ...joined.outdone })
    if (stored) values[place] = { ...stored, ...joined.next }
    else values.push({ id: null, visitId: null, serviceElementId: elementId, ...joined.next })
  }
  return { values, outdone }
}

const reportedOfActivity = {
  startTime: instantFrom,
  endTime: instantFrom,
  billedTime: asNumber,
}

/** An additional carer's own report: one with an older status only fills gaps. */
export function withReport(
  activity: AdditionalNurseActivityRecord,
  sent: Body,
): AdditionalNurseActivityRecord {
  const status = sent.status == null ? activity.status : asStatus(sent.status)
  const read = { ...readSome(sent, activity, reportedOfActivity), status }
  return isBehind(status, activity.status) ? filled(activity, read) : read
}
