import { runInAction } from 'mobx'
import { delay, now, startTimer, stopTimer } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { trackFault } from '../../common/errorReports'
import { pageEvents } from '../../common/events'
import { getPropertyAmount, isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitPlanningPing, EPropertyVisitPlanPollCycleSec } from '../../common/propertyNames'
import type { ChangeOptions } from '../../model/Model'
import { occurrenceOf } from '../../model/visit/occurrenceOf'
import { Visit } from '../../model/visit/Visit'
import { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import type { VisitPingRecord, VisitRecord } from '../../model/visit/VisitRecord'
import { VisitPing } from '../../offline/Ping'
import { isDragging } from '../../ui/drag'
import { refreshEvery } from '../../ui/useRefresh'

/** A visit that was stored just now may be missing in a poll that was answered a moment earlier. */
const removalGrace = 30 * TIME_SECOND
/** When a tool has changed more visits than these, the whole day comes sooner than they do one by one. */
const mostAtOnce = 30
/** A change waits no longer for what others have done meanwhile: the back end checks it too. */
const longestCatchUp = 3 * TIME_SECOND

/** The visits of a board's days. It follows what colleagues, tools and carers change, once it is told to. */
export class VisitUpdatingCollectionV2 extends VisitRangeCollection {
  declare private poll: { timer?: unknown; ping?: AbortController; isDue: boolean } | null
  declare private lastAnswer: number
  declare private news: Promise<void> | null
  declare private isPaused: boolean
  declare private stopListening: (() => void)[]
  /** Told whenever something has come from the back end. */
  declare onTaken: (records: readonly Partial<VisitRecord>[]) => void
  /** Told after each poll. */
  declare onPolled: () => Promise<unknown>
  /** Asked for the days anew, when they have changed too much, or what has no entry in a poll has. */
  declare onOutdated: () => Promise<void>
  declare private loadedAt: number
  declare private seriesChanged: number | undefined

  protected override setUp(options: ChangeOptions) {
    super.setUp(options)
    this.poll = null
    this.isPaused = false
    this.news = null
    this.stopListening = []
    this.onTaken = () => undefined
    this.onPolled = () => Promise.resolve()
    this.onOutdated = () => Promise.resolve()
  }

  /** The days have been loaded, with the mark that polls compare. */
  takeDay(records: readonly VisitRecord[], seriesChanged: number | undefined) {
    this.loadedAt = now()
    this.seriesChanged = seriesChanged
    this.#keepOnly(records)
    this.take(records)
  }

  /** Puts in what the back end has now, in one step. An older revision never takes the place of a newer one. */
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
      // What was moved to another day leaves this one.
      this.remove([...changed, ...added].filter((visit) => !this.#isInRange(visit)))
      this.onTaken(records)
    })
  }

  /** Drops what the back end no longer has. */
  #keepOnly(records: readonly Partial<VisitRecord>[]) {
    const find = this.#finder()
    const kept = new Set(records.map(find))
    this.remove(this.filter((visit) => !kept.has(visit)))
  }

  /** Finds visits by their ids, else as the occurrence of a series that they are. */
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

  /** Begins to follow, as far as the organisation wants it. */
  follow() {
    if (!isPropertyEnabled(EPropertyVisitPlanningPing) || this.stopListening.length) return
    this.stopListening = [
      pageEvents.on('global:blur', () => this.#stop()),
      pageEvents.on('logout:complete', () => this.#stop()),
      pageEvents.on('global:focus', () => this.restartChangePoll()),
    ]
    this.#start(false)
  }

  destroyUpdatingModel() {
    for (const stop of this.stopListening.splice(0)) stop()
    this.#stop()
  }

  /** Asks at once. */
  restartChangePoll() {
    this.#start(true)
  }

  /** What happened while the window was in the background is there, if it can be had soon. */
  async catchUp() {
    if (this.news) await Promise.race([this.news, delay(longestCatchUp)])
  }

  /** Asks nothing until it goes on. */
  pauseChangePoll() {
    this.isPaused = true
  }

  unpauseChangePoll() {
    this.isPaused = false
  }

  #start(isDue: boolean) {
    this.#stop()
    this.poll = { isDue }
    this.lastAnswer = now()
    this.#tick()
  }

  #stop() {
    const { poll } = this
    this.poll = null
    stopTimer(poll?.timer)
    poll?.ping?.abort()
  }

  #tick() {
    const { poll } = this
    if (!poll) return
    const interval = getPropertyAmount(EPropertyVisitPlanPollCycleSec, 30) * TIME_SECOND
    const wait = this.lastAnswer + interval - now()
    if (!this.isPaused && (poll.isDue || wait <= 0)) {
      const answer = this.#ping(poll)
      if (poll.isDue) this.news = answer.finally(() => (this.news = null))
      poll.isDue = false
    } else {
      poll.timer = startTimer(() => this.#tick(), this.isPaused ? interval : wait)
    }
  }

  async #ping(poll: NonNullable<typeof this.poll>) {
    poll.ping = new AbortController()
    try {
      const { entries, seriesChanged } = await new VisitPing(this.options).fetch({ signal: poll.ping.signal })
      if (poll === this.poll) await this.#followUp(entries, seriesChanged)
      if (poll === this.poll) await this.onPolled()
    } catch (error) {
      // The next one comes by itself.
      trackFault(error)
    }
    if (poll !== this.poll) return
    this.lastAnswer = now()
    this.#tick()
  }

  /**
   * Whether absences, working times or visits that aren't stored have changed, which have no entries in a poll. Where it has no mark
   * of them either, the days are loaded anew every few minutes.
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
    // Drawing it would make what is being dragged falter.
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
