import type { NamedAddressRecord } from '../address/AddressRecord'
import type { ServiceValueRecord } from '../service/ServiceRecord'

/** Instants are epoch ms, durations minutes unless said otherwise. */

export const visitStatuses = ['NOT_STARTED', 'STARTED', 'RESTARTED', 'OK', 'CANCELLED'] as const
export type VisitStatus = (typeof visitStatuses)[number]

export const cancellationReasons = [
  'CANCELLED_BY_CLIENT',
  'CANCELLED_BY_OTHERS',
  'CANNOT_BE_REACHED',
  'CLIENT_NOT_PRESENT',
  'CLIENT_ADMITTED_TO_HOSPITAL',
  'OTHER',
] as const
export type CancellationReason = (typeof cancellationReasons)[number]

/** The scope of a change to a repeating visit. */
export type SeriesScope = 'ALL_RECURRING' | 'ONLY_THIS'

/** From when on later visits keep the values of an earlier "all following" change when a save changes the same ones. */
export type StayingValues = Partial<
  Record<'instructions' | 'services' | 'times' | 'days' | 'details', number>
>

export interface TaskTypeRecord {
  type: 'CLIENT_VISIT' | 'CARER_TASK'
  taskName: string | null
  /** Null: at the client's address. */
  visitPlannedLocation: NamedAddressRecord | null
}

/** The series as last saved. */
export interface RecurrenceRecord {
  id: number | null
  clientId: number | null
  /** "weekdays: 1,3,5;weeks: 2"; null or "" for a visit that does not repeat. */
  frequency: string | null
  seriesStartTime: number | null
  /** Null: endless. */
  seriesEndTime: number | null
  slotStartTime: number | null
  slotEndTime: number | null
  duration: number
  requiredUsers: number
  preferredCarerId?: number | null
  description: string | null
  services: number[]
  requiredCompliances: number[]
  visitTypeId: number | null
  serviceFormId: number | null
  taskType: TaskTypeRecord
  /** When the series last changed. Sent back, it tells which plan a copy of the visit is based on. */
  changedAt?: number
}

/** The visit's own slot: the window in which it may start and end. */
export interface RecurrenceInfoRecord {
  /** Null for an occurrence that is not stored yet. */
  id?: number | null
  recurrenceId?: number | null
  /** The slot start according to the series' rule. Together with `recurrenceId` it identifies the occurrence. */
  origSlotStart: number | null
  slotStartTime: number | null
  slotEndTime: number | null
  duration: number
  preferredCarerId: number | null
  /** The occurrence falls into an absence of the client or carer. */
  isInterrupted?: boolean
  recurrence: RecurrenceRecord
}

export interface CancellationRecord {
  cancellationReason: CancellationReason | null
  cancellationNotes: string | null
  cancellationUserId: { id: number; firstnames: string; lastname: string } | null
  cancellationTimestamp: number | null
}

/** 0 = not recorded; accuracies in metres. */
export interface VisitLocationRecord {
  startLocationLat: number
  startLocationLon: number
  startLocationAccuracy: number
  endLocationLat: number
  endLocationLon: number
  endLocationAccuracy: number
}

export interface VisitFeatureRecord {
  featureType: string | null
}

export interface SleepInRecord extends VisitFeatureRecord {
  /** Null until the carer first answers. */
  checked: boolean | null
  /** Whole hours as typed, digits only. */
  wakingHours: string | null
}

/** An additional carer's own status and times of a visit. */
export interface AdditionalNurseActivityRecord {
  id: number | null
  nurseId: number | null
  visitId: number | null
  status: VisitStatus
  startTime: number | null
  endTime: number | null
  /** Null: calculated from the times. */
  billedTime: number | null
  revisionUserId: number | null
  revisionTimestamp: number | null
  isDeleted: boolean
}

/** What a carer documents on a visit, besides services and their values. Nothing else is accepted from a phone. */
export interface VisitDocumentation {
  status: VisitStatus
  actualStartTime: number | null
  actualEndTime: number | null
  /** When the carer tapped start and end. */
  userStartTime?: number | null
  userEndTime?: number | null
  measuredStartTime: number | null
  measuredEndTime: number | null
  /** For a visit that can be paused: the ms counted so far, and when the clock last resumed (absent while paused). */
  duration?: number | null
  resumedAt?: number | null
  visitLocation: VisitLocationRecord
  /** The carer's notes. */
  notes: string | null
  actualHourNotes: string | null
  features: (VisitFeatureRecord | SleepInRecord)[] | null
  cancellation: CancellationRecord
}

/** A visit to a client, or a carer task. */
export interface VisitRecord extends VisitDocumentation {
  id: number | null
  client_id?: number | null
  /** The main carer; null while unallocated. */
  nurse_id: number | null
  /** The other carers, in order. */
  additionalUsers: number[]
  requiredUsers?: number | null
  requiredCompliances: number[]
  plannedStartTime: number | null
  plannedEndTime: number | null
  /** Instructions for the carer. */
  description: string | null
  visitTypeId?: number | null
  serviceFormId: number | null
  defaultVisitTypeId?: number | null
  defaultServiceFormId?: number | null
  visitTimeTypeIds?: number[] | null
  services: number[]
  serviceValues?: ServiceValueRecord[]
  taskType: TaskTypeRecord
  /** Set if a recorded location is outside the allowed area. */
  verificationError?: unknown
  /** Asks the back end to notify the office of this save. */
  notify?: boolean
  /** Billed minutes when set by hand. */
  billableTime?: number | null
  additionalNurseActivities: AdditionalNurseActivityRecord[]
  revisionTimestamp?: number | null
  /** The user who last saved the visit, possibly a carer. Its log says who planned it. */
  revisionUserId?: number | null
  mainCarerRevisionTimestamp?: number | null
  visitSlot_id: number | null
  recurrenceInfo: RecurrenceInfoRecord
  /** The name of a client who isn't known yet, if a carer creates the visit. */
  newClientInfo?: { firstnames: string | null; lastname: string | null }
  /** On the phone: the former values of the fields that its carer has changed since the last save. */
  before?: FormerFields
  /** When the carer who creates the visit began to plan it. After a lost answer, the back end recognises the visit by it. */
  draftedAt?: number
}

/** When and where a carer was on the visit. Each carer has their own values. */
export const presenceFields = [
  'status',
  'actualStartTime',
  'actualEndTime',
  'userStartTime',
  'userEndTime',
  'measuredStartTime',
  'measuredEndTime',
  'duration',
  'resumedAt',
  'visitLocation',
] as const satisfies (keyof VisitDocumentation)[]

/** The former values of the fields that a carer has changed. `serviceValues` only has those of changed elements. */
export type FormerFields = Partial<VisitRecord>

/** A visit on a printed roster, with the carers whose sheets for the day include it. */
export interface RosterVisitRecord extends VisitRecord {
  sheetsOf: number[]
}

/** A visit in the answer to a poll. */
export interface VisitPingRecord {
  id: number
  /** The visit's `revisionTimestamp` on the back end. */
  timestamp: number
  /** Absent if nothing has been recorded. */
  newestServiceValueTimestamp?: number | null
}

export interface VisitPollAnswer {
  pingData: VisitPingRecord[]
  /**
   * When a series, an absence or a working time in the range last changed. Only in a poll of all carers, which has no entries for
   * these, or for visits that aren't stored.
   */
  seriesChanged?: number
}
