import { EVisitTypeCarerTask } from './constants'
import { Visit } from './Visit'
import type { TaskTypeRecord } from './VisitRecord'

/** Something that a carer does at a planned time without a client: a meeting, a training. */
export class Task extends Visit {
  protected override defaults() {
    const taskType = { type: EVisitTypeCarerTask, visitPlannedLocation: {} } as TaskTypeRecord
    return { ...super.defaults(), taskType }
  }

  protected override urlRoot() {
    return this.isNew() ? 'visits/task' : 'visits'
  }

  /** Tasks have one address each and no series. */
  protected override address() {
    return this.url()
  }
}
