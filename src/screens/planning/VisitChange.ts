import { makeObservable, observableRef } from 'mobx'
import type { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'

const byVisit = new WeakMap<Visit, VisitChange>()

/** A change on its way to the back end. */
export class VisitChange {
  /** "idle" once it is done with. */
  state: 'saving' | 'failed' | 'idle' = 'saving'
  readonly seen: VisitRecord

  constructor(
    /** As it is stored. */
    readonly visit: Visit,
    /** With the change; it is drawn meanwhile. */
    readonly copy: Visit,
    readonly send: () => Promise<unknown>,
  ) {
    this.seen = visit.toJSON()
    makeObservable(this, { state: observableRef })
    byVisit.set(copy, this)
  }

  /** The change that a drawn copy holds. A visit that isn't being changed has none. */
  static of(drawn: Visit) {
    return byVisit.get(drawn)
  }
}
