import type { WorkShiftRecord } from '../model/work/WorkRecord'
import { rangePath } from './carerRange'
import { CarerRangeCollection } from './CarerRangeCollection'
import { WorkShift } from './WorkShift'

/** One carer's work shifts in a time range. */
export class WorkShiftNurseCollection extends CarerRangeCollection<WorkShift> {
  protected make(values: Partial<WorkShiftRecord>) {
    return new WorkShift(values)
  }

  override url() {
    return `workshifts/range/${rangePath(this.range)}`
  }
}
