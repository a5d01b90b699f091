import { rangePath, type CarerRange } from './carerRange'
import { Ping } from './Ping'

/** What a poll tells of a work shift. */
export interface WorkShiftPingRecord {
  /** Null until it is reported. */
  id: number | null
  origSlotStart: number
  recurrenceId: number
  /** The work shift's `revisionTimestamp` on the back end. */
  timestamp: number
}

export class WorkShiftPing extends Ping<WorkShiftPingRecord> {
  url() {
    return `workshifts/pingForNurse/${rangePath(this as CarerRange)}`
  }

  protected parse(answer: unknown) {
    return answer
  }
}
