import { TIME_MINUTE } from '../../src/common/constants'
import type { ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import type { RecurrenceInfoRecord, RecurrenceRecord, VisitRecord } from '../../src/model/visit/VisitRecord'
import { noCancellation, noLocation } from '../../src/model/visit/visitDefaults'

/** The visit's own slot. `recurrenceId` and `origSlotStart` identify the occurrence, wherever it has been moved since. */
export type Slot = Omit<RecurrenceInfoRecord, 'id' | 'isInterrupted' | 'recurrence'> & {
  recurrenceId: number
  origSlotStart: number
  slotStartTime: number
  slotEndTime: number
}

/** A visit or carer task as kept here; an occurrence that nobody has touched yet has no id. */
export type Visit = Omit<
  VisitRecord,
  'recurrenceInfo' | 'visitSlot_id' | 'notify' | 'serviceValues' | 'before'
> & {
  recurrenceInfo: Slot
  serviceValues: ServiceValueRecord[]
  revisionTimestamp: number
  /** When documentation last arrived. */
  documentedAt?: number
  /** The carer who reported the status and times. The office may have given the visit to a colleague since. */
  reportedBy?: number
  /** Which carer has written which line of the notes. */
  writers?: [line: string, carerId: number][]
  /** The marks of the carers' saves that have arrived. */
  heard?: string[]
  /** The latest report of each additional carer, by activity id. */
  saidOfParts?: Record<number, Record<string, unknown>>
  /** The visit's reports are being sent. */
  isReporting?: boolean
  /** Hidden since then; late documentation is still stored with it. */
  deletedAt?: number
}
export type StoredVisit = Visit & { id: number }

export const emptyVisit = (recurrenceInfo: Slot): Visit => ({
  id: null,
  client_id: null,
  nurse_id: null,
  additionalUsers: [],
  requiredUsers: 1,
  requiredCompliances: [],
  plannedStartTime: null,
  plannedEndTime: null,
  actualStartTime: null,
  actualEndTime: null,
  userStartTime: null,
  userEndTime: null,
  measuredStartTime: null,
  measuredEndTime: null,
  status: 'NOT_STARTED',
  description: null,
  notes: null,
  actualHourNotes: null,
  visitTypeId: null,
  serviceFormId: null,
  defaultVisitTypeId: null,
  defaultServiceFormId: null,
  visitTimeTypeIds: null,
  services: [],
  serviceValues: [],
  features: [],
  taskType: { type: 'CLIENT_VISIT', taskName: null, visitPlannedLocation: null },
  cancellation: noCancellation(),
  visitLocation: noLocation(),
  verificationError: null,
  billableTime: null,
  additionalNurseActivities: [],
  revisionTimestamp: 0,
  revisionUserId: null,
  mainCarerRevisionTimestamp: null,
  recurrenceInfo,
})

/** The latest start that still lets the visit end within its slot. */
export const latestStart = ({ slotStartTime, slotEndTime, duration }: Visit['recurrenceInfo']) =>
  Math.max(slotStartTime, slotEndTime - duration * TIME_MINUTE)

/** What a series and its occurrences share. */
export function planOf(
  visit: Visit,
): Omit<RecurrenceRecord, 'id' | 'frequency' | 'seriesStartTime' | 'seriesEndTime'> {
  const { slotStartTime, slotEndTime, duration, preferredCarerId } = visit.recurrenceInfo
  const { client_id, requiredUsers, description, services, requiredCompliances, visitTypeId, serviceFormId } =
    visit
  return {
    clientId: client_id ?? null,
    slotStartTime,
    slotEndTime,
    duration,
    requiredUsers: requiredUsers ?? 1,
    preferredCarerId,
    description,
    services,
    requiredCompliances,
    visitTypeId: visitTypeId ?? null,
    serviceFormId,
    taskType: visit.taskType,
  }
}

export const startOf = (visit: Visit) => visit.plannedStartTime ?? visit.recurrenceInfo.slotStartTime
export const endOf = (visit: Visit) => visit.plannedEndTime ?? visit.recurrenceInfo.slotEndTime

export const isTask = (visit: Visit) => visit.taskType.type === 'CARER_TASK'
export const carersOf = (visit: Visit) =>
  visit.nurse_id === null ? [] : [visit.nurse_id, ...visit.additionalUsers]

/** What the additional carers report. The activities of carers who were taken off stay in the record, as deleted. */
export const activitiesOf = (visit: Visit) =>
  visit.additionalNurseActivities.filter(({ isDeleted }) => !isDeleted)

/** Nobody has started, finished or cancelled it yet. */
export const isUntouched = (visit: Visit) =>
  [visit, ...activitiesOf(visit)].every(({ status }) => status === 'NOT_STARTED')

/** Sets the main carer and the additional ones, in order. Only a visit with a carer has planned times. */
export function withCarers(visit: Visit, carers: (number | null)[]): Visit {
  const [nurse_id = null, ...additionalUsers] = [...new Set(carers.filter((id) => id !== null))]
  const { slotStartTime, duration } = visit.recurrenceInfo
  const plannedStartTime = nurse_id === null ? null : (visit.plannedStartTime ?? slotStartTime)
  const plannedEndTime =
    plannedStartTime === null ? null : (visit.plannedEndTime ?? plannedStartTime + duration * TIME_MINUTE)
  return { ...visit, nurse_id, additionalUsers, plannedStartTime, plannedEndTime }
}
