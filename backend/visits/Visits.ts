import { now } from '../../src/common/clock'
import type { ServiceRecord } from '../../src/model/service/ServiceRecord'
import type { CancellationRecord, VisitRecord } from '../../src/model/visit/VisitRecord'
import type { Absences } from '../absences'
import type { Person } from '../session'
import type { Clients } from '../clients'
import type { Organisation } from '../organisation'
import type { People } from '../people'
import { unknown } from '../refusal'
import { type Kept, serviceTable } from '../catalogueTables'
import type { Column, Store, Table } from '../store'
import { dayOf, startOfDay } from '../zone'
import type { Writer } from './documentation'
import { longestAllowed } from './plan'
import { wrongPlaces } from './places'
import type { Repetition } from './repetition'
import { finishReports, startReports } from './reports'
import { Series } from './Series'
import type { Plan, StoredSeries } from './seriesPlan'
import {
  activitiesOf,
  carersOf,
  endOf,
  isUntouched,
  planOf,
  startOf,
  type StoredVisit,
  type Visit,
} from './Visit'
import { type LogEntry, logTypes } from './visitLog'
import { ofDay, seriesTable, touching, touchingOf, visitTable } from './visitTables'
import { allActivities, withOwnReports } from './whoWasThere'

/** What a save from a phone's queue tells besides the visit. */
interface QueueNews {
  /** The person who was signed in, if not the carer whose copy it is. */
  sender?: Person
  /** The sender wants the office to be told, and the office hasn't been told yet. */
  notify?: boolean
  /** A cancellation that wasn't applied: the visit had been moved or given to a colleague meanwhile. */
  lateCancellation?: CancellationRecord
  /** When this carer was there too. It doesn't count, for example because a colleague had already started the visit. */
  uncounted?: { startTime: number; endTime: number }
}

export interface VisitChange extends QueueNews {
  visit: VisitRecord
  /** None for a new visit. */
  before?: Visit
  person: Person
}

/** What visits need from the rest of the back end. */
interface Surroundings {
  store: Store
  organisation: Organisation
  people: People
  clients: Clients
  absences: Absences
}

/** A visit that a series plans and that nobody has touched yet. */
interface Occurrence {
  series: Series
  day: number
  plan: Plan
  slotStartTime: number
  slotEndTime: number
  /** In minutes. */
  duration: number
}

/**
 * The visits and their series, for every resource.
 *
 * The words of this folder:
 * - `before` and `next` are a visit before and after a save. `sent` is what the request holds.
 * - A `copy` is a whole visit as a phone has it, and may be old. `former` is what its carer has replaced in it.
 * - The main carer's status and times are the visit's own; each additional carer has an activity for them.
 * - A visit has begun once its main carer has started it, even if it is done by now. It is untouched until anybody starts
 *   or cancels it.
 * - A `day` of a series is the one that a visit belongs to, wherever it has been moved since.
 * - `known` finds a record or refuses the request.
 */
export class Visits {
  readonly table: Table<StoredVisit>
  readonly series: Table<StoredSeries>
  readonly logs: Table<LogEntry>
  /** Queued saves, or parts of them, that couldn't be applied: the visit is unknown, or a colleague's work came first. */
  readonly strays: Table<{ id: number; visitId: number; senderId: number; receivedAt: number; sent: object }>
  readonly around: Surroundings
  readonly #services: Table<Kept<ServiceRecord>>
  readonly #listeners: ((change: VisitChange) => void)[] = []

  constructor(around: Surroundings) {
    const { store } = around
    this.around = around
    this.#services = serviceTable(store)
    this.table = visitTable(store)
    this.series = seriesTable(store)
    this.strays = store.table('stray_saves')
    this.logs = store.table<LogEntry>('visit_logs', { visitId: (entry) => entry.visitId })
  }

  get zone() {
    return this.around.organisation.zone
  }

  // Reading

  get(id: number | null | undefined): StoredVisit | undefined {
    const visit = this.table.get(id)
    return visit?.deletedAt ? undefined : visit
  }

  known(id: number | null | undefined): StoredVisit {
    const visit = this.get(id)
    if (!visit) throw unknown(2019, 'There is no such visit')
    return visit
  }

  /**
   * Stored visits and tasks, by the columns of the table. The plus keeps SQLite from using the `deletedAt` index, which
   * would read nearly all.
   */
  where = (condition: string, ...values: Column[]) =>
    this.table.where(`+deletedAt is null and (${condition})`, ...values)

  /**
   * The stored visits and tasks that touch a range, of certain clients if given. Leaves out untouched visits without a
   * carer after the end of the service.
   */
  storedBetween(start: number, end: number, clients?: ReadonlySet<number>) {
    const serviceEndOf = this.serviceEnds(end)
    return this.where(...(clients ? touchingOf(clients, start, end) : touching(start, end))).filter(
      (visit) =>
        visit.nurse_id !== null || !isUntouched(visit) || startOf(visit) <= serviceEndOf(visit.client_id),
    )
  }

  /** The same plus the occurrences that aren't stored yet, sorted by start. */
  between(start: number, end: number, clients?: ReadonlySet<number>): Visit[] {
    const untouched = Array.from(this.untouchedBetween(start, end, clients), ({ series, day }) =>
      series.visitOn(day),
    )
    return [...this.storedBetween(start, end, clients), ...untouched].toSorted(
      (one, other) => startOf(one) - startOf(other),
    )
  }

  seriesOf = ({ recurrenceInfo }: Visit) =>
    new Series(this.series.get(recurrenceInfo.recurrenceId)!, this.zone)

  /** The stored visits of a series for its days in [from, to), wherever they have been moved since. */
  ofSeries = (series: number, from: number, to = from + 1) =>
    this.where(
      'series = ? and slotStart >= ? and slotStart < ?',
      series,
      startOfDay(from, this.zone),
      startOfDay(to, this.zone),
    )

  /** A carer's stored visits and tasks that touch a range, which may have no end. */
  ofCarer = (carerId: number, start: number, end: number) =>
    this.where('endsAt > ? and +startsAt < ? and instr(carers, ?)', start, end, `,${carerId},`)

  /** Looks up when a client's service ends, if that is before a moment. */
  serviceEnds(before: number) {
    const ended = this.around.store.all('select id, serviceEnd from clients where serviceEnd < ?', [before])
    const ends = new Map(ended.map(({ id, serviceEnd }) => [Number(id), Number(serviceEnd)]))
    return (clientId: number | null | undefined) => ends.get(clientId ?? 0) ?? Infinity
  }

  /** Tells whether a client needs a visit that has no carer: not while away, nor after the end of the service. */
  needsBetween(start: number, end: number) {
    const serviceEndOf = this.serviceEnds(end)
    const away = this.around.absences.between(start, end + longestAllowed).filter(({ client }) => client)
    return (clientId: number, from: number, to: number) =>
      from <= serviceEndOf(clientId) &&
      !away.some(
        ({ client, startTime, endTime }) =>
          client === clientId && startTime < to && (endTime ?? Infinity) > from,
      )
  }

  /** The occurrences of series that touch a range and are not stored yet: they have no carer. */
  *untouchedBetween(start: number, end: number, clients?: ReadonlySet<number>): Generator<Occurrence> {
    const isOfClients = clients ? 'and client in (select value from json_each(?))' : ''
    const repeating = this.series
      .where(
        `repeats = 1 and startsAt < ? and (endsAt is null or endsAt > ?) ${isOfClients}`,
        end,
        start,
        ...(clients ? [JSON.stringify([...clients])] : []),
      )
      .map((record) => new Series(record, this.zone))
    const ranges = repeating.map((series) => series.daysTouching(start, end))
    const stored = this.#storedDays(
      repeating,
      Math.min(...ranges.map(([first]) => first)),
      Math.max(...ranges.map(([, last]) => last)),
    )
    const serviceEndOf = this.serviceEnds(end)
    for (const [place, series] of repeating.entries()) {
      const { id, clientId } = series.record
      for (const day of series.days(...ranges[place]!)) {
        if (series.isGone(day) || stored.has(`${id}/${day}`)) continue
        const slot = series.slotOn(day)
        const { slotStartTime, slotEndTime } = slot
        if (slotStartTime < end && slotEndTime > start && slotStartTime <= serviceEndOf(clientId))
          yield { series, day, plan: series.planOn(day), ...slot }
      }
    }
  }

  /** The days in [first, end) for which these series have a stored visit, each as "series/day". */
  #storedDays(series: Series[], first: number, end: number) {
    if (!series.length) return new Set<string>()
    const ids = JSON.stringify(series.map(({ record }) => record.id))
    const rows = this.around.store.all(
      `select series, slotStart from visits indexed by visits_occurrences
       where deletedAt is null and slotStart >= ? and slotStart < ?
         and series in (select value from json_each(?))`,
      [startOfDay(first, this.zone), startOfDay(end, this.zone), ids],
    )
    return new Set(rows.map((row) => `${row.series}/${dayOf(Number(row.slotStart), this.zone)}`))
  }

  /**
   * When a series, absence or working time that begins before a moment last changed: boards have no other sign of these,
   * nor of visits that aren't stored.
   */
  seriesChangedBefore(moment: number) {
    const sql = `select max(changedAt) as last from (
      select changedAt from visit_series where repeats = 1 and startsAt < ?
      union all select changedAt from plan_changes where startsAt < ?)`
    return Number(this.around.store.all(sql, [moment, moment])[0]?.last ?? 0)
  }

  /** A carer's day, as the phone picks it from its cache: the poll and the range must list the same. */
  dayOf = (carerId: number, start: number, end: number) =>
    this.where(...ofDay(carerId, start, end)).toSorted((one, other) => startOf(one) - startOf(other))

  /** Only ids and starts, newest first: a diary has thousands of visits and shows ten. */
  newest = (condition: string, ...values: Column[]) =>
    this.around.store
      .all(
        `select id, startsAt from visits where +deletedAt is null and (${condition}) order by startsAt desc, id desc`,
        values as (string | number)[],
      )
      .map(({ id, startsAt }) => ({ id: Number(id), start: Number(startsAt) }))

  /** The whole visits, in the same order. */
  whole(named: { id: number }[]) {
    const ids = JSON.stringify(named.map(({ id }) => id))
    const found = new Map(
      this.where('id in (select value from json_each(?))', ids).map((visit) => [visit.id, visit]),
    )
    return named.flatMap(({ id }) => found.get(id) ?? [])
  }

  /** The visits as they are sent. */
  records(visits: Visit[]): VisitRecord[] {
    const absences = visits.length
      ? this.around.absences.between(Math.min(...visits.map(startOf)), Math.max(...visits.map(endOf)))
      : []
    const seriesOf = new Map<number, Series>()
    return visits.map((visit) => {
      const { documentedAt, reportedBy, writers, heard, saidOfParts, deletedAt, isReporting, ...shown } =
        visit
      const { recurrenceInfo, ...record } = shown
      const { recurrenceId } = recurrenceInfo
      const series = seriesOf.get(recurrenceId) ?? this.seriesOf(visit)
      seriesOf.set(recurrenceId, series)
      const isInterrupted = absences.some(
        ({ client, nurseId, startTime, endTime }) =>
          (client ? client === visit.client_id : carersOf(visit).includes(nurseId!)) &&
          startTime < endOf(visit) &&
          (endTime ?? Infinity) > startOf(visit),
      )
      return {
        ...record,
        notify: false,
        additionalNurseActivities: activitiesOf(visit),
        visitSlot_id: recurrenceId,
        recurrenceInfo: {
          id: visit.id,
          ...recurrenceInfo,
          isInterrupted,
          recurrence: series.recurrenceOn(series.dayOf(visit)),
        },
      }
    })
  }

  record = (visit: Visit) => this.records([visit])[0]!

  elementTypes() {
    const elements = this.#services.all().flatMap((service) => service.serviceElements ?? [])
    return new Map(elements.map((element) => [element.id, element.uiType]))
  }

  placeOf = ({ taskType, client_id }: Pick<Visit, 'taskType' | 'client_id'>) =>
    taskType.visitPlannedLocation ?? this.around.clients.table.get(client_id)?.clientAddress ?? null

  wrongPlaces = (visit: Pick<Visit, 'taskType' | 'client_id' | 'visitLocation'>) =>
    wrongPlaces(visit, this.placeOf(visit), this.around.organisation.amount('visitMaxDistance', 100))

  // Writing

  /** The person who writes documentation, and what is needed to read it. */
  writer({ id }: Person): Writer {
    const user = this.around.people.user(id)
    const types = this.elementTypes()
    return {
      person: user ? { id, firstnames: user.firstnames, lastname: user.lastname } : null,
      now: now(),
      elementType: (elementId) => types.get(elementId),
    }
  }

  nextRevision = (visit: Visit) => Math.max(now(), visit.revisionTimestamp + 1)

  /** Calls the listener inside the transaction of each change. */
  onSaved = (listener: (change: VisitChange) => void) => void this.#listeners.push(listener)

  /** Adds a series that begins on the day of its visit. Without a repetition, the visit is its only one. */
  newSeries(visit: Visit, repetition: Partial<Repetition> = {}) {
    const seriesStartTime = startOfDay(dayOf(visit.recurrenceInfo.slotStartTime, this.zone), this.zone)
    const once: Repetition = { frequency: null, seriesStartTime, seriesEndTime: null }
    const series = { ...planOf(visit), ...once, ...repetition, gone: [], changedAt: now() }
    return this.series.insert(series as Omit<StoredSeries, 'id'>)
  }

  changeSeries = (series: StoredSeries) =>
    this.series.update({ ...series, changedAt: Math.max(now(), (series.changedAt ?? 0) + 1) })

  /** Tells open boards that a client has other visits now, because the end of the service has changed. */
  changeSeriesOf(clientId: number) {
    for (const series of this.series.where('repeats = 1 and client = ?', clientId)) this.changeSeries(series)
  }

  /** Stores a new or changed visit, with its revision and its entry in the change log. */
  save(visit: Visit, before: Visit | undefined, person: Person, news: QueueNews = {}): StoredVisit {
    const next = this.#inStep({ ...visit, id: visit.id ?? this.#nextId() }, before)
    next.revisionTimestamp = this.nextRevision(visit)
    next.revisionUserId = person.id
    if (person.id === next.nurse_id) next.mainCarerRevisionTimestamp = next.revisionTimestamp
    const wrong = this.wrongPlaces(next)
    next.verificationError = wrong.start || wrong.end ? wrong : null
    if (next.status === 'OK' && before?.status !== 'OK') startReports(next, this.elementTypes())
    if (before?.id) this.table.update(next)
    else this.table.insert(next)
    if (before?.id === null && this.#leavesDay(before, next))
      this.changeSeries(this.series.get(before.recurrenceInfo.recurrenceId)!)
    this.#log(next, before, person, news.sender)
    const change = { visit: this.record(next), ...(before && { before }), person, ...news }
    for (const listener of this.#listeners) listener(change)
    return next
  }

  /** Boards that show the occurrence don't get its visit if that has left their days. */
  #leavesDay(before: Visit, next: Visit) {
    const first = (visit: Visit) => dayOf(startOf(visit), this.zone)
    const last = (visit: Visit) => dayOf(endOf(visit) - 1, this.zone)
    return first(next) > first(before) || last(next) < last(before)
  }

  /** Marks all reports that are being sent as arrived. */
  finishReports() {
    const types = this.elementTypes()
    for (const visit of this.where('reporting = 1')) {
      finishReports(visit, types)
      visit.revisionTimestamp = this.nextRevision(visit)
      this.table.update(visit)
    }
  }

  /** Hides a visit; late documentation is still stored with it. */
  hide = (visit: StoredVisit) => void this.table.update({ ...visit, deletedAt: now() })

  /** Stores a visit without log or listeners: many at once, or late documentation of a hidden one. */
  plant(visit: Visit): StoredVisit {
    const next = this.#inStep({ ...visit, id: visit.id ?? this.#nextId() })
    return visit.id === null ? this.table.insert(next) : this.table.update(next)
  }

  #nextId() {
    const [last] = this.around.store.all("select seq from sqlite_sequence where name = 'visits'")
    return Number(last?.seq ?? 0) + 1
  }

  /** Derives the ids of values and activities from the visit's; each additional carer has one activity. */
  #inStep(saved: StoredVisit, before?: Visit): StoredVisit {
    const visit = withOwnReports(saved, before)
    const { id } = visit
    const numbered = <T extends { id: number | null; visitId: number | null }>(entries: T[]) => {
      let last = Math.max(id * 1000, ...entries.map((entry) => entry.id ?? 0))
      return entries.map((entry) => (entry.id === null ? { ...entry, id: ++last, visitId: id } : entry))
    }
    const serviceValues = isUntouched(visit) ? this.#withStatusValues(visit) : visit.serviceValues
    return {
      ...visit,
      serviceValues: numbered(serviceValues),
      additionalNurseActivities: numbered(allActivities(visit)),
    }
  }

  /** A phone accepts no new status value for a visit under way, so an empty one is there from the start. */
  #withStatusValues({ services, serviceValues }: StoredVisit) {
    const missing = this.#statusElements(services).filter(
      (elementId) => !serviceValues.some((value) => value.serviceElementId === elementId),
    )
    const empty = { id: null, visitId: null, value: '', timestamp: null }
    return [...serviceValues, ...missing.map((serviceElementId) => ({ ...empty, serviceElementId }))]
  }

  #statusElements = (services: number[]) =>
    services.flatMap((id) =>
      (this.#services.get(id)?.serviceElements ?? [])
        .filter((element) => element.uiType === 'STATUS')
        .map((element) => element.id!),
    )

  #log(visit: StoredVisit, before: Visit | undefined, person: Person, sender = person) {
    const authorId = this.around.people.user(person.id)?.uuid ?? ''
    const { id: visitId, plannedStartTime, plannedEndTime, revisionTimestamp: updatedAt } = visit
    const old = before ? carersOf(before) : []
    const nurse_id = carersOf(visit).find((id) => !old.includes(id)) ?? visit.nurse_id
    const data = { nurse_id, plannedStartTime, plannedEndTime }
    const sentBy = sender.id === person.id ? {} : { senderId: sender.id }
    for (const type of logTypes(visit, before)) {
      this.logs.insert({ visitId, type, updatedAt, authorId, data, ...sentBy })
    }
  }
}
