import { ApiUrls } from '../../common/ApiUrls'
import type { WorkDataRecord } from '../../model/combined/WorkDataRecord'
import { Model, type ChangeOptions } from '../../model/Model'
import { WorkSlotCollection } from '../../model/work/WorkSlotCollection'
import { InterruptionRangeCollection } from './InterruptionRangeCollection'

interface WorkDataOptions extends ChangeOptions {
  startTime: Date
  /** The first moment after the range. */
  endTime: Date
  /** Whether visits hold only the fields that a week's cells need. */
  partial: boolean
}

/** Everything that a board draws for its days, in one request. */
export class WorkDataRangeCombined extends Model<WorkDataRecord> {
  declare options: WorkDataOptions
  declare private workSlots?: WorkSlotCollection
  declare private absences?: InterruptionRangeCollection

  constructor(options: WorkDataOptions) {
    super({}, options)
  }

  protected override defaults(): WorkDataRecord {
    return { workSlots: [], visits: [], visitCounts: [], absences: [] }
  }

  override url() {
    const { startTime, endTime, partial } = this.options
    const range = `${startTime.getTime()}/${endTime.getTime()}`
    return `${ApiUrls.API_V3_WORKDATARANGE}/${partial ? 'partial/' : ''}${range}`
  }

  getWorkSlots() {
    return (this.workSlots ??= new WorkSlotCollection(this.get('workSlots'), this.options))
  }

  getAbsences() {
    return (this.absences ??= new InterruptionRangeCollection(this.get('absences'), {
      ...this.options,
      mode: 'nurse',
    }))
  }
}
