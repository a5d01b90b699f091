/** A carer's planned working time. */
export interface WorkSlotRecord {
  /** Null for an occurrence of a recurring slot. */
  id: number | null
  nurseId: number | null
  slotStartTime: number | null
  slotEndTime: number | null
  /** Null or "": once. */
  frequency: string | null
  seriesStartTime: number | null
  /** Null: endless. */
  seriesEndTime: number | null
  /** The series of an occurrence. */
  rootId: number | null
  revisionTimestamp: number | null
  revisionUserId: number | null
}

export interface TravelReportRecord {
  /** Metres. */
  distance: number
  /** Not counting the carer. */
  additionalPassengers: number
  /** Milliseconds. */
  travelTime: number
}

/** A carer's reported working time. */
export interface WorkShiftRecord {
  /** Null until reported. */
  id: number | null
  nurseId: number | null
  plannedStartTime: number | null
  plannedEndTime: number | null
  actualStartTime: number | null
  actualEndTime: number | null
  status: 'NOT_STARTED' | 'OK'
  notes: string | null
  travelReport: TravelReportRecord
  /** Together they identify the shift until it has an id. */
  recurrenceInfo?: { recurrenceId?: number | null; origSlotStart?: number | null }
  revisionTimestamp?: number | null
}

/** A work shift in the answer to a poll. */
export interface WorkShiftPingRecord {
  /** Null until it is reported. */
  id: number | null
  origSlotStart: number
  recurrenceId: number
  /** The work shift's `revisionTimestamp` on the back end. */
  timestamp: number
}

/** A work shift as the office lists it. */
export interface ListedShiftRecord extends WorkShiftRecord {
  /** The carer is absent for the whole shift, so no report will come. */
  isAbsent?: boolean
}
