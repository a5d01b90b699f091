import type { VisitRecord } from './VisitRecord'

/** A smart assignment that the back end is working on. */
export interface RunningRecord {
  startDate: number | null
  endDate: number | null
  /** Null: all teams. */
  teamIds: number[] | null
  startedAtDate: number | null
}

/** Past days whose carers could be copied. */
export interface SuggestionRecord {
  /** How many client visits the planned day has. */
  slots: number
  /** How many of them each past day also has, by that day's midnight. */
  matches: Record<string, number>
  /** The visits of the planned day with the carers of that past day. */
  matchData: Record<string, VisitRecord[]>
}
