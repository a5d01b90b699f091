import { Collection } from '../Collection'
import { Interruption, ownerUrl, type InterruptionOwner } from './Interruption'
import type { InterruptionRecord } from './InterruptionRecord'

/** The absences of one client or carer, the earliest first. */
export class InterruptionCollection extends Collection<Interruption> {
  declare private owner: InterruptionOwner

  protected override setUp({ clientId, nurseId }: InterruptionOwner) {
    this.owner = { clientId, nurseId }
  }

  protected make(values: Partial<InterruptionRecord>) {
    return new Interruption(values, this.owner)
  }

  override url() {
    return ownerUrl(this.owner)
  }

  override comparator(absence: Interruption) {
    return absence.getStartTime()
  }
}
