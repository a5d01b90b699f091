import { runInAction } from 'mobx'
import { delay, now } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { pageEvents, vent } from '../../common/events'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitPlanningPing } from '../../common/propertyNames'
import { occurrenceOf } from '../../model/visit/occurrenceOf'
import { Visit } from '../../model/visit/Visit'
import { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import type { VisitPingRecord, VisitRecord } from '../../model/visit/VisitRecord'
import { VisitPing } from '../../offline/Ping'
import { isDragging } from '../../ui/drag'
import { refreshEvery } from '../../ui/useRefresh'
import { ChangePoll } from './ChangePoll'

/** A poll that was answered a moment ago may lack a visit that has just been stored. */
const removalGrace = 30 * TIME_SECOND
/** When more visits than this have changed, reloading the whole day is quicker than loading them one by one. */
const mostAtOnce = 30

/** The visits of a board's days. After `follow` the list keeps up with what colleagues, tools and carers change. */
export class VisitUpdatingCollectionV2 extends VisitRangeCollection {
  declare private poll: ChangePoll
  declare private stopListening: (() => void)[]
  /** Called whenever visits have arrived from the back end. */
  declare onTaken: (records: readonly Partial<VisitRecord>[]) => void
  declare onPolled: () => Promise<unknown>
  /** Called to reload the days: when too many visits have changed, or something that polls have no entries for. */
  declare onOutdated: () => Promise<void>
  declare private loadedAt: number
  declare private seriesChanged: number | undefined

  protected override setUp() {
    this.poll = new ChangePoll((signal) => this.#pollChanges(signal))
    this.stopListening = []
    this.onTaken = () => undefined
    this.onPolled = () => Promise.resolve()
    this.onOutdated = () => Promise.resolve()
  }

  /** Takes the loaded visits, and the mark that polls are compared with. */
  takeDay(records: readonly VisitRecord[], seriesChanged: number | undefined) {
    this.loadedAt = now()
    this.seriesChanged = seriesChanged
    this.#keepOnly(records)
    this.take(records)
  }

  /** Adds or updates visits as the back end has them now, in one step. An older revision never replaces a newer one. */
  take(records: readonly Partial<VisitRecord>[]) {
    runInAction(() => {
      const find = this.#finder()
      const fresh: Partial<VisitRecord>[] = []
      const changed: Visit[] = []
      for (const record of records) {
        const known = find(record)
        if (!known) fresh.push(record)
        else if ((record.revisionTimestamp ?? 0) >= (known.getRevisionTimestamp() ?? 0))
          changed.push(known.set(record, { fromBackend: true }))
      }
      const added = fresh.length ? this.add(fresh, { fromBackend: true }) : []
      // Visits that were moved to another day leave the list.
      this.remove([...changed, ...added].filter((visit) => !this.#isInRange(visit)))
      this.onTaken(records)
    })
  }

  /** Removes visits that the back end no longer has. */
  #keepOnly(records: readonly Partial<VisitRecord>[]) {
    const find = this.#finder()
    const kept = new Set(records.map(find))
    this.remove(this.filter((visit) => !kept.has(visit)))
  }

  /** Finds visits by id, or else by their series and occurrence. */
  #finder() {
    let occurrences: Map<string | undefined, Visit> | undefined
    return (record: Partial<VisitRecord>) => {
      const known = this.get(record.id)
      const name = known ? undefined : occurrenceOf(record)
      if (!name) return known
      occurrences ??= new Map(this.map((visit) => [occurrenceOf(visit.attributes), visit]))
      return occurrences.get(name)
    }
  }

  #isInRange(visit: Visit) {
    const { startTime, endTime } = this.options
    const [start, end] = [visit.getStartTime(), visit.getEndTime()]
    return start == null || end == null || (start < Number(endTime) && end > Number(startTime))
  }

  /** Starts polling for changes, if the organisation has that switched on. */
  follow() {
    if (!isPropertyEnabled(EPropertyVisitPlanningPing) || this.stopListening.length) return
    this.stopListening = [
      pageEvents.on('global:blur', () => this.poll.stop()),
      pageEvents.on('logout:complete', () => this.poll.stop()),
      pageEvents.on('global:focus', () => this.restartChangePoll()),
      vent.on('request:unclear', () => this.restartChangePoll()),
    ]
    this.poll.start()
  }

  destroyUpdatingModel() {
    for (const stop of this.stopListening.splice(0)) stop()
    this.poll.stop()
  }

  /** Polls at once. */
  restartChangePoll() {
    this.poll.start({ atOnce: true })
  }

  /** Waits for the poll that `restartChangePoll` has begun, but only for a short time. */
  catchUp() {
    return this.poll.catchUp()
  }

  /** Stops polling until `unpauseChangePoll`. */
  pauseChangePoll() {
    this.poll.isPaused = true
  }

  unpauseChangePoll() {
    this.poll.isPaused = false
  }

  /** Applies what others have changed. */
  async #pollChanges(signal: AbortSignal) {
    const { entries, seriesChanged } = await new VisitPing(this.options).fetch({ signal })
    if (!signal.aborted) await this.#followUp(entries, seriesChanged)
    if (!signal.aborted) await this.onPolled()
  }

  /**
   * Whether absences, working times or visits that aren't stored have changed. Polls have no entries for these, only a mark;
   * without the mark the days are reloaded every few minutes.
   */
  #isOutdated(seriesChanged: number | undefined) {
    if (seriesChanged === undefined) return now() - this.loadedAt >= refreshEvery
    return seriesChanged > (this.seriesChanged ?? Infinity)
  }

  async #followUp(entries: VisitPingRecord[], seriesChanged: number | undefined) {
    const answeredAt = now()
    const changed = entries.filter(({ id, timestamp }) => {
      const known = this.get(id)
      return !known || timestamp > (known.getRevisionTimestamp() ?? 0)
    })
    if (changed.length > mostAtOnce || this.#isOutdated(seriesChanged)) return this.onOutdated()
    const loads = changed.map(({ id }) => new Visit({ id }).fetch({ useVersion2: true }))
    const answers = await Promise.allSettled(loads)
    // Redrawing would make a drag stutter.
    while (isDragging()) await delay(100)
    const listed = new Set(entries.map(({ id }) => id))
    runInAction(() => {
      this.remove(
        this.filter(
          ({ id, attributes: { revisionTimestamp: stored } }) =>
            id !== null && !listed.has(id) && !!stored && stored < answeredAt - removalGrace,
        ),
      )
      this.take(answers.flatMap((one) => (one.status === 'fulfilled' ? one.value.toJSON() : [])))
    })
  }
}
