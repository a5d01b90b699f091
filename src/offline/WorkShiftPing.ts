import type { WorkShiftPingRecord } from '../model/work/WorkRecord'
import { rangePath, type CarerRange } from './carerRange'
import { Ping } from './Ping'

export class WorkShiftPing extends Ping<WorkShiftPingRecord> {
  url() {
    return `workshifts/pingForNurse/${rangePath(this as CarerRange)}`
  }

  protected parse(answer: unknown) {
    return answer
  }
}
