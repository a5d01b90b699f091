export type LogType =
  | 'VISIT_CREATE'
  | 'VISIT_CREATE_AND_ASSIGN'
  | 'VISIT_EDIT'
  | 'VISIT_ASSIGN'
  | 'VISIT_RELEASE'
  | 'VISIT_START'
  | 'VISIT_RESTARTED'
  | 'VISIT_END'
  | 'VISIT_CANCELLED'
  | 'VISIT_UNCANCELLED'

/** An entry in a visit's log. */
export interface VisitLogRecord {
  id: number
  type: LogType
  updatedAt: number | null
  /** The `uuid` of the author. */
  authorId: string
  /** The visit's times, and the carer who was added to it, or else its main carer. */
  data?: { nurse_id: number | null; plannedStartTime: number | null; plannedEndTime?: number | null }
}
