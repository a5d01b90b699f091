import { makeObservable, observableRef } from 'mobx'
import type { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'

const byVisit = new WeakMap<Visit, VisitChange>()

/** A change on its way to the back end. */
export class VisitChange {
  /** "idle" once the back end has accepted or refused the change. */
  state: 'saving' | 'failed' | 'idle' = 'saving'
  readonly seen: VisitRecord

  constructor(
    /** The visit as it is stored. */
    readonly visit: Visit,
    /** The visit with the change. It is drawn until the change is stored. */
    readonly copy: Visit,
    readonly send: () => Promise<unknown>,
  ) {
    this.seen = visit.toJSON()
    makeObservable(this, { state: observableRef })
    byVisit.set(copy, this)
  }

  /** The change behind a drawn copy; undefined for a visit that isn't being changed. */
  static of(drawn: Visit) {
    return byVisit.get(drawn)
  }
}
