import { joinTexts } from '../../src/common/joinTexts'
import type { ServiceElementUiType, ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import {
  cancellationReasons,
  visitStatuses,
  type AdditionalNurseActivityRecord,
  type CancellationRecord,
  type SleepInRecord,
  type VisitFeatureRecord,
  type VisitRecord,
  type VisitStatus,
} from '../../src/model/visit/VisitRecord'
import { asFlag, asListOf, asNumber, asOneOf, readFields, readSome } from '../fields'
import { cutText, idFrom, idsFrom, instantFrom, recordFrom, text, written } from '../wire'
import { joinMarks } from './medicineMarks'
import { noCancellation, type Visit } from './Visit'
import { isBegun } from './whoWasThere'

/** What carers report of a visit: the only thing that a queued save may change. */

export const asNullableText = (value: unknown) => (value === null ? null : text(value))

/** The phone takes 65,535 letters; the notes of two phones may be joined. */
const longestNotes = 200_000
export const asNotes = (value: unknown) => (value === null ? null : cutText(value, longestNotes))

/** A feature that can't be read is left out: a refusal would keep the carer's notes from ever arriving. */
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
}

/** When and where one carer was there: nobody else's copy fills a gap in it. */
const ofPresence = [
  'actualStartTime',
  'actualEndTime',
  'userStartTime',
  'userEndTime',
  'measuredStartTime',
  'measuredEndTime',
  'duration',
  'visitLocation',
] as const

/** A copy that says nothing of who was there when. */
export const withoutPresence = (sent: Body): Body =>
  Object.fromEntries(
    Object.entries(sent).filter(
      ([name]) => name !== 'status' && !(ofPresence as readonly string[]).includes(name),
    ),
  )

/** The fields that come with the documentation. */
export type Documented =
  keyof typeof reported | 'resumedAt' | 'status' | 'cancellation' | 'services' | 'serviceValues'

/** The record that comes from outside: keys may be missing, forms may differ. */
export type Body = Record<string, any>

export interface Writer {
  person: VisitRecord['cancellation']['cancellationUserId']
  now: number
  elementType: (elementId: number) => ServiceElementUiType | undefined
}

const steps: VisitStatus[] = ['NOT_STARTED', 'STARTED', 'OK']

/** The app goes from "OK" to "RESTARTED" only: an earlier step over a later one is a copy from before. */
const isStepBack = (stored: VisitStatus, sent: VisitStatus) =>
  steps.includes(sent) && steps.indexOf(sent) < steps.indexOf(stored === 'RESTARTED' ? 'OK' : stored)

/** Texts and numbers stay what they are: every screen reads them as they were sent. */
const asValues = asListOf((entry) => {
  const value = recordFrom<ServiceValueRecord>(entry)
  written(value.value ?? '')
  return value
})

const isEmpty = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === 0 ||
  (Array.isArray(value) && !value.length)

/** What is stored stays; what it lacks comes from the other. */
function filled<T extends object>(stored: T, other: T): T {
  const entries = Object.entries(other).filter(([key]) => isEmpty(stored[key as keyof T]))
  return { ...stored, ...Object.fromEntries(entries) }
}

export interface Rules {
  /** Whose copy it is. */
  owner: number
  /** Somebody else has documented the visit since this copy was made: it only fills what is still empty. */
  outdated: boolean
  /** It is the main carer's, who alone knows when he or she was there, whoever has documented the visit since. */
  isMainCarers?: boolean
  /** What "NOT_STARTED" may take back. */
  takesBack: readonly VisitStatus[]
}

/** The visit with the documentation of a sent copy. */
export function withDocumentation(visit: Visit, sent: Body, writer: Writer, rules: Rules): Visit {
  const { owner, outdated, isMainCarers, takesBack } = rules
  const status = sent.status == null ? visit.status : asStatus(sent.status)
  const isTakenBack = status === 'NOT_STARTED' && takesBack.includes(visit.status)
  const stepBack = isStepBack(visit.status, status) && !isTakenBack
  const fillOnly = stepBack || outdated
  const read = readSome<Visit>(sent, visit, reported)
  const next = fillOnly
    ? { ...filled(visit, read), visitLocation: filled(visit.visitLocation, read.visitLocation) }
    : read
  // Ended by the office, or from another device: the carer may write on, and nobody knows which text is newer.
  if (stepBack && !outdated) {
    next.notes = joinTexts(visit.notes, read.notes)
    next.actualHourNotes = joinTexts(visit.actualHourNotes, read.actualHourNotes)
  }
  // Somebody was there after all: that counts for more than a cancellation.
  const isFirstReport = !isBegun(visit) && isBegun({ status })
  const isOwn = isMainCarers && !stepBack
  // For who has the visit by now only the one who has begun it can end it.
  const hasBegun = visit.documented?.by === owner && read.actualStartTime === visit.actualStartTime
  const isOthers = isMainCarers === false && !(isBegun({ status }) && hasBegun)
  const presence = isFirstReport || isOwn ? read : outdated || isOthers ? visit : next
  Object.assign(next, Object.fromEntries(ofPresence.map((name) => [name, presence[name]])))
  // A paused visit comes without this key.
  if (presence === read && 'duration' in sent) next.resumedAt = instantFrom(sent.resumedAt) ?? undefined

  const staysCancelled = visit.status === 'CANCELLED' && status === 'NOT_STARTED' && !isTakenBack
  const isOvertaken = outdated && visit.status !== 'NOT_STARTED' && !isFirstReport && !isOwn
  const isOthersWork = isOthers && visit.nurse_id !== null && isBegun(visit) && isBegun({ status })
  next.status = staysCancelled || stepBack || isOvertaken || isOthersWork ? visit.status : status
  next.cancellation = next.status === 'CANCELLED' ? cancelled(visit, sent, writer) : noCancellation()
  next.services = [...new Set([...visit.services, ...idsFrom(sent.services)])]
  // A phone sends all that it holds, also what somebody else has measured anew since.
  const isAnothers = isMainCarers !== undefined && !!visit.documented && visit.documented.by !== owner
  next.serviceValues = mergedValues(visit, sent.serviceValues, writer.elementType, {
    owner,
    fillOnly: fillOnly || isAnothers,
    isOffices: isMainCarers === undefined,
  })
  return next
}

/** The first canceller and time stay when the same save comes again. */
export function cancelled(visit: Visit, sent: Body, { person, now }: Writer): CancellationRecord {
  const { cancellationReason, cancellationNotes } = sent.cancellation ?? {}
  const before =
    visit.status === 'CANCELLED'
      ? visit.cancellation
      : { ...noCancellation(), cancellationUserId: person, cancellationTimestamp: now }
  return {
    ...before,
    cancellationReason: cancellationReason ? asReason(cancellationReason) : before.cancellationReason,
    cancellationNotes:
      cancellationNotes == null ? before.cancellationNotes : written(cancellationNotes).slice(0, 1000),
  }
}

/**
 * The phone never learns the ids of its values and sends null each time: such a value replaces the one of the same
 * element. Photographs go by id, or by the picture that they name. Values that the sender lacks stay. Times decide
 * only against an old copy: clocks of devices differ. Lists of medicines are joined.
 */
function mergedValues(
  { serviceValues, documented, nurse_id }: Visit,
  sent: unknown,
  elementType: Writer['elementType'],
  { owner, fillOnly, isOffices }: { owner: number; fillOnly: boolean; isOffices: boolean },
): ServiceValueRecord[] {
  const values = [...serviceValues]
  const marks = { owner, isOld: fillOnly && (isOffices || documented?.by === owner) }
  const earlier = documented?.by ?? nurse_id ?? owner
  for (const entry of asValues(sent ?? null)) {
    const [id, serviceElementId] = [idFrom(entry.id), idFrom(entry.serviceElementId)]
    const type = serviceElementId === null ? undefined : elementType(serviceElementId)
    const isSame = (value: ServiceValueRecord) =>
      value.serviceElementId === serviceElementId &&
      (type !== 'IMAGE' || (id === null && String(value.value) === String(entry.value)))
    const byId = id === null ? -1 : values.findIndex((value) => value.id === id)
    const place = byId >= 0 ? byId : values.findIndex(isSame)
    const known = values[place]
    // Lists of medicines and signatures would be worth nothing cut short.
    const isProse = type === 'TEXTFIELD' || type === 'EMAIL'
    const value = {
      value: entry.value != null && isProse ? asNotes(entry.value) : (entry.value ?? null),
      timestamp: instantFrom(entry.timestamp),
    }
    if (type === 'MEDICINELIST') {
      value.value = joinMarks(known?.value ?? null, value.value, marks, earlier)
      value.timestamp = Math.max(known?.timestamp ?? 0, value.timestamp ?? 0) || null
    }
    if (!known) {
      if (serviceElementId === null) continue
      if (type === 'STATUS') value.value = ''
      values.push({ id: null, visitId: null, serviceElementId, ...value })
    } else if (elementType(known.serviceElementId!) !== 'STATUS') {
      const isOlder = fillOnly && (value.timestamp ?? 0) <= (known.timestamp ?? 0)
      if (!isOlder || type === 'MEDICINELIST') values[place] = { ...known, ...value }
    }
  }
  return values
}

const reportedOfActivity = {
  startTime: instantFrom,
  endTime: instantFrom,
  billedTime: asNumber,
}

/** An additional carer's own report, by the same rules. */
export function withReport(
  activity: AdditionalNurseActivityRecord,
  sent: Body,
): AdditionalNurseActivityRecord {
  const status = sent.status == null ? activity.status : asStatus(sent.status)
  const read = { ...readSome(sent, activity, reportedOfActivity), status }
  return isStepBack(activity.status, status) ? filled(activity, read) : read
}
