import { compareShallow, computed, makeObservable, observableRef, runInAction, when } from 'mobx'
import { TIME_SECOND } from '../../common/constants'
import { dirtyState } from '../../common/dirty'
import { errorToastLines, isNotThere } from '../../common/errors'
import { trackFailedAction } from '../../common/errorReports'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import type { Editable } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { parseStoredVisits } from '../../model/visit/visitAnswers'
import { showError } from '../../ui/toasts'
import type { VisitChange } from './VisitChange'
import type { VisitUpdatingCollectionV2 } from './VisitUpdatingCollectionV2'

/** The longest that leaving the page waits for a change that is being saved. */
const longestSave = 5 * TIME_SECOND

/** The changes of a board's visits that aren't stored yet: those on their way to the back end, and those that have failed. */
export class UnsavedChanges implements Editable {
  byVisit: ReadonlyMap<Visit, VisitChange> = new Map()

  constructor(
    /** The board makes a new list when it shows other days. */
    private readonly getVisits: () => VisitUpdatingCollectionV2,
  ) {
    makeObservable(this, { byVisit: observableRef, failed: computed({ equals: compareShallow }) })
  }

  /** The changes that failed because of the network. */
  get failed(): readonly VisitChange[] {
    return [...this.byVisit.values()].filter(({ state }) => state === 'failed')
  }

  /** Sends the failed changes again, each of them once. */
  retry = async () => {
    await Promise.all(this.failed.map((change) => this.#send(change)))
  }

  /** Returns false when the back end has refused the change: the visit is then as it was, or as somebody else has changed it. */
  begin(change: VisitChange) {
    this.#set(new Map(this.byVisit).set(change.visit, change))
    return this.#send(change)
  }

  async #send(change: VisitChange) {
    runInAction(() => (change.state = 'saving'))
    await this.getVisits().catchUp()
    try {
      await change.send()
      runInAction(() => {
        this.#end(change)
        this.getVisits().take([change.copy.toJSON()])
      })
      return true
    } catch (error) {
      trackFailedAction(error)
      if (isLost(error)) {
        // Perhaps only the answer was lost. The poll that has just begun tells.
        await this.getVisits().catchUp()
        runInAction(() => {
          change.state = 'failed'
          this.endOvertaken()
        })
        return true
      }
      const stored = parseStoredVisits(error)
      runInAction(() => {
        this.#end(change)
        this.getVisits().take(stored)
        if (isNotThere(error)) this.getVisits().remove(change.visit)
      })
      // The first attempt was stored; only its answer was lost.
      if (change.copy.isNew() && stored.some((record) => standsAlike(record, change.copy.attributes)))
        return true
      const lines = isNotThere(error) ? [t('form.schedule.no longer planned')] : errorToastLines(error)
      for (const line of lines) showError(line)
      return false
    }
  }

  #end(change: VisitChange) {
    change.state = 'idle'
    if (this.byVisit.get(change.visit) !== change) return
    const rest = new Map(this.byVisit)
    rest.delete(change.visit)
    this.#set(rest)
  }

  /**
   * Drops failed changes that turn out to be stored. Those to a visit that somebody has since planned, begun or deleted are
   * dropped with a message.
   */
  endOvertaken() {
    const rest = new Map(this.byVisit)
    for (const [visit, { state, seen, copy }] of this.byVisit) {
      const isThere = this.getVisits().has(visit)
      if (state === 'saving' || (isThere && standsAlike(visit.attributes, seen))) continue
      rest.delete(visit)
      // The copy of a visit that is being released still has its carers.
      const isStored = standsAlike(copy.attributes, seen)
        ? !visit.isAllocated()
        : standsAlike(visit.attributes, copy.attributes)
      if (!isThere) showError(t('form.schedule.no longer planned'))
      else if (!isStored) showError(t('errors.2030'))
    }
    if (rest.size < this.byVisit.size) this.#set(rest)
  }

  /** Drops the failed changes of certain visits, or of all. */
  dropFailed(isMeant: (visit: Visit) => boolean = () => true) {
    const rest = [...this.byVisit].filter(([visit, { state }]) => state === 'saving' || !isMeant(visit))
    if (rest.length < this.byVisit.size) this.#set(new Map(rest))
  }

  drop() {
    this.#set(new Map())
  }

  #set(changes: ReadonlyMap<Visit, VisitChange>) {
    runInAction(() => (this.byVisit = changes))
    if (changes.size) dirtyState.hold(this, t('visits.visit save failed'))
    else dirtyState.markClean(this)
  }

  markDirty() {
    return true
  }

  markClean() {
    dirtyState.markClean(this)
  }

  /** A user who drops a visit and goes on to the next day is asked only about changes that can't be saved. */
  settled() {
    const isDone = () => ![...this.byVisit.values()].some(({ state }) => state === 'saving')
    return when(isDone, { timeout: longestSave }).catch(() => undefined)
  }
}

/** No answer, or one that says nothing about the change itself: sending it again may succeed. */
const isLost = (error: unknown) =>
  error instanceof RequestError && (error.status < 400 || error.status === 401 || error.status >= 500)

/** Whether two versions of a visit look the same on the board: carers, times and status. */
const standsAlike = (one: VisitRecord, other: VisitRecord) =>
  (['nurse_id', 'additionalUsers', 'plannedStartTime', 'plannedEndTime', 'status'] as const).every(
    (name) => String(one[name]) === String(other[name]),
  )
