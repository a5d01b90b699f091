import { EPropertyMobileWorkShiftPollCycleSec } from '../common/propertyNames'
import type { CarerRange } from './carerRange'
import { Pinger } from './Pinger'
import { WorkShiftPing } from './WorkShiftPing'

/** @public */
export const pingIntervalForWorkShiftsSec = 10 * 60

export class WorkshiftPinger extends Pinger<WorkShiftPing> {
  constructor(range: CarerRange) {
    const interval = { property: EPropertyMobileWorkShiftPollCycleSec, seconds: pingIntervalForWorkShiftsSec }
    super(range, (options) => new WorkShiftPing(options), interval)
  }
}
