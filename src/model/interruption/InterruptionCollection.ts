import { Collection } from '../Collection'
import { Interruption, ownerUrl, type InterruptionOwner } from './Interruption'
import type { InterruptionRecord } from './InterruptionRecord'

/** The absences of one client or carer, the earliest first. */
export class InterruptionCollection extends Collection<Interruption> {
  declare options: InterruptionOwner

  protected make(values: Partial<InterruptionRecord>) {
    return new Interruption(values, this.options)
  }

  override url() {
    return ownerUrl(this.options)
  }

  override comparator(absence: Interruption) {
    return absence.getStartTime()
  }
}
