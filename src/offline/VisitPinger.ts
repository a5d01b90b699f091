import { EPropertyMobileVisitPollCycleSec } from '../common/propertyNames'
import type { CarerRange } from './carerRange'
import { Pinger } from './Pinger'
import { VisitPing } from './VisitPing'

/** @public */
export const pingIntervalForVisitsSec = 30

export class VisitPinger extends Pinger<VisitPing> {
  constructor(range: CarerRange) {
    const interval = { property: EPropertyMobileVisitPollCycleSec, seconds: pingIntervalForVisitsSec }
    super(range, (options) => new VisitPing(options), interval)
  }
}
