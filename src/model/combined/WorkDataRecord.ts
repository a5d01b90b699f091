import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import type { VisitRecord } from '../visit/VisitRecord'
import type { WorkSlotRecord } from '../work/WorkRecord'

/** How many visits a carer has recently made to a client. */
export interface VisitCountRecord {
  nurseId: number
  clientId: number
  visitCount: number
}

/** Everything that a board shows for its days. */
export interface WorkDataRecord<Visit = VisitRecord> {
  workSlots: WorkSlotRecord[]
  visits: Visit[]
  visitCounts: VisitCountRecord[]
  absences: InterruptionRecord[]
  /** When a series, an absence or a working time in the range last changed. */
  seriesChanged?: number
}
