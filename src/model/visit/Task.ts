import { EVisitTypeCarerTask } from './constants'
import { Visit } from './Visit'
import type { TaskTypeRecord } from './VisitRecord'

/** Something that a carer does at a planned time without a client, such as a meeting or a training. */
export class Task extends Visit {
  protected override defaults() {
    const taskType = { type: EVisitTypeCarerTask, visitPlannedLocation: {} } as TaskTypeRecord
    return { ...super.defaults(), taskType }
  }

  protected override urlRoot() {
    return this.isNew() ? 'visits/task' : 'visits'
  }

  /** A task has a single address and no series. */
  protected override address() {
    return this.url()
  }
}
