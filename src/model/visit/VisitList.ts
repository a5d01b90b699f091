import { compareDays, type Instant } from '../../common/dates'
import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import { Visit } from './Visit'
import type { VisitRecord } from './VisitRecord'

export abstract class VisitList extends Collection<Visit> {
  protected make(values: Partial<VisitRecord>, options: ChangeOptions) {
    return new Visit(values, options)
  }

  /** The first visit that has another status than "not started", if any. */
  hasStartedVisits() {
    return this.find((visit) => !visit.isNotStarted())
  }

  /** The first visit from a series' slot, on the given day if any. @public */
  getVisitWithSlotId(slotId: number, day?: Instant) {
    return this.find((visit) => {
      const start = visit.getPlannedStartTime()
      return (
        visit.get('visitSlot_id') === slotId && (day == null || (start != null && compareDays(start, day)))
      )
    })
  }
}
