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

/** How far a change of a repeating visit reaches. */
export type SeriesScope = 'ALL_RECURRING' | 'ONLY_THIS'

/** From when on later visits of a series keep what "all following" had given to them, when a save changes the same. */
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
  /** When the series last changed. Sent back, it tells on which plan a copy of the visit rests. */
  changedAt?: number
}

/** The visit's own slot: the window in which it may start and end. */
export interface RecurrenceInfoRecord {
  /** Null for an occurrence that is not stored yet. */
  id?: number | null
  recurrenceId?: number | null
  /** The slot start that the series' rule gives; with `recurrenceId` it names the occurrence. */
  origSlotStart: number | null
  slotStartTime: number | null
  slotEndTime: number | null
  duration: number
  preferredCarerId: number | null
  /** The occurrence falls into an absence of client or carer. */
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
  /** Null: worked out from the times. */
  billedTime: number | null
  revisionUserId: number | null
  revisionTimestamp: number | null
  isDeleted: boolean
}

/** What a carer records of a visit, besides services and their values. From a phone nothing else is taken. */
export interface VisitDocumentation {
  status: VisitStatus
  actualStartTime: number | null
  actualEndTime: number | null
  /** When the carer tapped start and end. */
  userStartTime?: number | null
  userEndTime?: number | null
  measuredStartTime: number | null
  measuredEndTime: number | null
  /** Of a visit that can be paused: ms run so far, and when the clock last resumed (absent while paused). */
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
  /** Set when a recorded place lies outside the allowed area. */
  verificationError?: unknown
  /** Asks the back end to tell the office of this save. */
  notify?: boolean
  /** Billed minutes when set by hand. */
  billableTime?: number | null
  additionalNurseActivities: AdditionalNurseActivityRecord[]
  revisionTimestamp?: number | null
  /** Who has saved it last, carers too; who has planned it stands in its log. */
  revisionUserId?: number | null
  mainCarerRevisionTimestamp?: number | null
  visitSlot_id: number | null
  recurrenceInfo: RecurrenceInfoRecord
  /** Names a client who is not known yet, when a carer creates the visit. */
  newClientInfo?: { firstnames: string | null; lastname: string | null }
  /** On the phone: what stood in the fields that its carer has changed since the last save. */
  before?: FormerFields
  /** When the carer who creates it began to plan it: by this the back end knows it again after a lost answer. */
  draftedAt?: number
}

/** When and where one carer was there: it is that one's alone. */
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

/** What stood in the fields that a carer has changed; of the values only those of changed elements. */
export type FormerFields = Partial<VisitRecord>

/** A visit on paper, with the carers on whose sheet of the day it stands. */
export interface RosterVisitRecord extends VisitRecord {
  sheetsOf: number[]
}

/** What a poll tells of a visit. */
export interface VisitPingRecord {
  id: number
  /** The visit's `revisionTimestamp` on the back end. */
  timestamp: number
  /** Absent when nothing has been recorded. */
  newestServiceValueTimestamp?: number | null
}

export interface VisitPollAnswer {
  pingData: VisitPingRecord[]
  /**
   * When a series, an absence or a working time in the range last changed, in a poll of all carers: these have no entries, nor have
   * visits that aren't stored.
   */
  seriesChanged?: number
}
