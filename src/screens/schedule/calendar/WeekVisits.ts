import { makeAutoObservable, observableRef, observableShallow, runInAction } from 'mobx'
import { delay } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { trackFault } from '../../../common/errorReports'
import { fetchMissingPeople } from '../../../model/visit/fetchMissingPeople'
import { VisitClientCollectionV2 } from '../../../model/visit/VisitClientCollectionV2'
import { VisitNurseCollection } from '../../../model/visit/VisitNurseCollection'
import type { Visit } from '../../../model/visit/Visit'
import { isDragging } from '../../../ui/drag'
import { warnOfAbsence } from '../absences/carerAway'
import { saveVisit } from '../saving'
import type { CalendarKind } from './boxRights'
import { getEndFrom, getShownEnd, isOnShownDay, type ShownDays, type Span } from './calendarTime'
import { getDrawnSpan } from './placeVisits'

/** The visits of one client or carer in the shown weeks, and the changes that are made in the calendar itself. */
export class WeekVisits {
  visits: readonly Visit[] = []
  isLoading = true
  hasFailed = false
  /** The visits whose change is being saved. */
  readonly saving = new Set<Visit>()
  #days: ShownDays | null = null
  #question = 0

  constructor(
    readonly mode: CalendarKind['mode'],
    readonly personId: number,
  ) {
    makeAutoObservable(this, { visits: observableRef, saving: observableShallow })
  }

  /** Shows other days. The visits of the previous ones disappear at once. */
  show(days: ShownDays) {
    this.#days = days
    this.visits = []
    return this.load()
  }

  /** Loads the shown days; the old visits stay until the answer has come. Only the answer to the latest request counts. */
  load = async () => {
    const question = ++this.#question
    runInAction(() => (this.isLoading = true))
    try {
      const { models } = await this.#makeList().fetch()
      // Redrawing would remove the box that is being dragged.
      while (isDragging()) await delay(100)
      if (question === this.#question) runInAction(() => this.#take(models))
    } catch (error) {
      trackFault(error)
      if (question === this.#question) runInAction(() => this.#take(null))
    }
  }

  /** Loads again what colleagues may have changed. A change that is being saved does that anyway. */
  refresh = async () => {
    if (!this.saving.size) await this.load()
  }

  #take(visits: readonly Visit[] | null) {
    this.isLoading = false
    this.hasFailed = !visits
    if (!visits) return
    this.visits = visits
    fetchMissingPeople(visits.map(({ attributes }) => attributes))
  }

  #makeList() {
    const startTime = this.#days!.first
    const endTime = getShownEnd(this.#days!)
    return this.mode === 'client'
      ? new VisitClientCollectionV2([], { clientId: this.personId, startTime, endTime })
      : new VisitNurseCollection([], { nurseId: this.personId, startTime, endTime })
  }

  /** Planned time of the visits that are done, in milliseconds. */
  get completedTime() {
    return this.visits.reduce((sum, visit) => {
      const [start, end] = [visit.getPlannedStartTime(), visit.getPlannedEndTime()]
      const counts = visit.isClientVisit() && visit.isComplete() && start && end
      return counts && isOnShownDay(this.#days!, start) ? sum + end - start : sum
    }, 0)
  }

  /** Gives a task other planned times, or a visit without a carer another window. */
  setSpan(visit: Visit, { start, end }: Span) {
    const drawn = getDrawnSpan(visit)
    if (drawn?.start === start && drawn.end === end) return false
    return this.#save(visit, (copy) => {
      if (copy.isAllocated()) {
        copy.set({ plannedStartTime: start, plannedEndTime: end })
        return
      }
      const [before, duration] = [copy.getSlotStartTime()!, copy.getDuration()]
      copy.set({ 'recurrenceInfo.slotStartTime': start, 'recurrenceInfo.slotEndTime': end })
      // In a night when the clocks change, the same clock times are an hour more or less.
      const visitEnd = getEndFrom(start, { start: before, end: before + duration * TIME_MINUTE })
      copy.setDuration((visitEnd - start) / TIME_MINUTE)
    })
  }

  addService(visit: Visit, serviceId: number) {
    return this.#save(visit, (copy) => copy.addService(serviceId))
  }

  /** Plans the visit for a carer at the beginning of its window. */
  async allocate(visit: Visit, carerId: number) {
    const given = visit.clone()
    given.init(carerId)
    const isSaved = await this.#save(visit, (copy) => copy.init(carerId), { allocates: true })
    if (isSaved) void warnOfAbsence(given)
    return isSaved
  }

  /**
   * Sends a changed copy. Returns false when the user has closed the question about the series. A refused change leaves the visit
   * as it was.
   */
  async #save(visit: Visit, change: (copy: Visit) => void, { allocates = false } = {}) {
    const copy = visit.clone()
    change(copy)
    runInAction(() => {
      this.saving.add(visit)
      // The answer to an earlier request would show the visit where it was.
      this.#question++
      this.isLoading = false
    })
    try {
      return (await saveVisit(copy, { base: visit.toJSON(), allocates })) !== null
    } finally {
      // Even if nothing was saved: a colleague may have been quicker, or the answer to a refresh was ignored.
      await this.load()
      runInAction(() => this.saving.delete(visit))
    }
  }
}
