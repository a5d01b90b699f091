import { now } from '../../common/clock'
import { getDayAfter } from '../../common/dates'
import { Collection } from '../Collection'
import type { VisitCountRecord } from '../combined/WorkDataRecord'
import { Model, type ChangeOptions } from '../Model'

const daysBack = 90

/** How often one carer has visited one client. */
class VisitCount extends Model<VisitCountRecord> {}

/** How often each carer has visited a client in the last 90 days. */
export class VisitCountsForClientCollection extends Collection<VisitCount> {
  declare options: ChangeOptions & { clientId: number }

  constructor({ clientId }: { clientId: number }) {
    super([], { clientId })
  }

  protected make(values: Partial<VisitCountRecord>) {
    return new VisitCount(values)
  }

  protected override keyOf({ nurseId }: Partial<VisitCountRecord>) {
    return nurseId ?? null
  }

  override url() {
    const since = getDayAfter(now(), -daysBack).getTime()
    return `visits/visitCounts/${since}/${this.options.clientId}`
  }

  getCount(carerId: number | null) {
    return this.get(carerId)?.get('visitCount') ?? 0
  }

  get largest() {
    return Math.max(0, ...this.map((count) => count.get('visitCount')))
  }
}
