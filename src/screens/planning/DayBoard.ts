import { compareShallow, computed, makeObservable } from 'mobx'
import { getDateStart, getDayAfter } from '../../common/dates'
import type { Visit } from '../../model/visit/Visit'
import { Board } from './Board'
import { getMatches } from './matches'
import { packVisits } from './overlaps'

/** What the planning board shows of one day, from midnight to midnight. */
export class DayBoard extends Board {
  readonly isPartial = false
  #isFollowing = false
  #lastRows: Visit[][] = []
  #lastDay: Date | null = null

  constructor(...given: ConstructorParameters<typeof Board>) {
    super(...given)
    makeObservable(this, {
      storedUnallocated: computed({ equals: compareShallow }),
      unallocated: computed({ equals: compareShallow }),
      unallocatedRows: computed,
    })
  }

  protected startOf(date: Date) {
    return getDateStart(date)
  }

  get endDate() {
    return getDayAfter(this.startDate, 1)
  }

  get storedUnallocated(): readonly Visit[] {
    return this.shownVisits.filter(lacksCarers)
  }

  /** The visits that lack one or all of their carers. */
  get unallocated(): readonly Visit[] {
    return this.withChanges(this.storedUnallocated, lacksCarers)
  }

  /** The unfilled visits in rows, as they are drawn. */
  get unallocatedRows(): readonly (readonly Visit[])[] {
    const { startDate } = this
    const last = this.#lastDay === startDate ? this.#lastRows : []
    this.#lastDay = startDate
    return (this.#lastRows = packVisits(this.unallocated, startDate, last))
  }

  /** How well each carer suits a visit that is being dragged, by the carers' ids. */
  getMatches(visit: Visit) {
    const carers = this.lanes.map(({ carerId }) => carerId)
    return getMatches(visit, carers, this.data?.get('visitCounts') ?? [])
  }

  /** Keeps showing what others change, until the returned function is called. */
  follow() {
    this.#isFollowing = true
    if (this.data) this.visits.follow()
    return () => {
      this.#isFollowing = false
      this.visits.destroyUpdatingModel()
    }
  }

  protected override loaded() {
    if (this.#isFollowing) this.visits.follow()
  }

  /** Used while a dialog that changes many visits is open. */
  pauseVisitChangePolling() {
    this.visits.pauseChangePoll()
  }

  resumeVisitChangePolling() {
    this.visits.unpauseChangePoll()
  }
}

const lacksCarers = (visit: Visit) =>
  visit.actualNumberOfCarers() < (visit.getRequiredUsers() ?? 1) && !visit.isInterrupted()
