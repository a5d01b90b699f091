import { compareShallow, computed, makeObservable, observableRef, runInAction } from 'mobx'
import { delay, now } from '../../common/clock'
import { getDateStart } from '../../common/dates'
import { trackFault } from '../../common/errorReports'
import { isPropertyEnabled } from '../../common/properties'
import { ESettingsEditingPastVisitsDisabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Interruption } from '../../model/interruption/Interruption'
import { loadShared } from '../../model/sharedData'
import { fetchMissing, fetchMissingPeople } from '../../model/visit/fetchMissingPeople'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { VisitsByCarer } from '../../model/visit/VisitsByCarer'
import type { WorkSlot } from '../../model/work/WorkSlot'
import { isDragging } from '../../ui/drag'
import { showError } from '../../ui/toasts'
import { inBoardOrder } from './carerOrder'
import { planDrop } from './dropRules'
import { Lane } from './Lane'
import { carersOf, TeamFilter, type Team } from './TeamFilter'
import { UnsavedChanges } from './UnsavedChanges'
import { VisitChange } from './VisitChange'
import { VisitUpdatingCollectionV2 } from './VisitUpdatingCollectionV2'
import { WorkDataRangeCombined } from './WorkDataRangeCombined'

const stable = computed({ equals: compareShallow })

/**
 * Everything that a board shows: the visits of its days, their carers, and how far each change has come. A record changes only
 * once the back end has accepted the change; until then a copy with the change is drawn in its place.
 */
export abstract class Board {
  /** The first midnight that is shown. */
  startDate: Date
  /** The team chosen in the menu. */
  team: Team
  /** "failed" when there is nothing to show; `reload` tries again. */
  state: 'loading' | 'ready' | 'failed' = 'loading'
  data: WorkDataRangeCombined | null = null
  /** All visits of the days, whatever the team. */
  visits: VisitUpdatingCollectionV2
  readonly changes = new UnsavedChanges(() => this.visits)
  /** Teams and carers that were added by hand, until another day or team is chosen. */
  addedTeams: readonly number[] = []
  addedCarers: readonly number[] = []
  /** The carers added since a team was last added. Their rows come last. */
  #addedLast = new Set<number>()
  #question = 0
  #loading: Promise<void> | null = null
  #lanes = new Map<number, Lane>()
  #rows = new Set<number>()
  /** The visits that have been shown, until another day or team is chosen. */
  #seen = new WeakSet<Visit>()
  readonly visitsByCarer = new VisitsByCarer(() => this.shownVisits)

  constructor(date: Date, team: Team = 'all') {
    this.startDate = this.startOf(date)
    this.team = team
    this.visits = this.#makeList()
    makeObservable<Board>(this, {
      startDate: observableRef,
      team: observableRef,
      state: observableRef,
      data: observableRef,
      visits: observableRef,
      addedTeams: observableRef,
      addedCarers: observableRef,
      filter: computed,
      shownVisits: stable,
      shownWorkSlots: stable,
      workSlotsByCarer: computed,
      absencesByCarer: computed,
      busyCarers: stable,
      shownCarers: stable,
      lanes: stable,
    })
  }

  /** The first midnight of the board that shows this day. */
  protected abstract startOf(date: Date): Date
  /** The first moment after the board's days. */
  abstract get endDate(): Date
  /** Whether the visits hold only the fields that a week's cells need. */
  abstract readonly isPartial: boolean

  // What is shown

  get selectedTeams(): 'all' | number[] {
    return this.team === 'all' ? 'all' : [this.team, ...this.addedTeams]
  }

  /** Whether all its days are over and the organisation doesn't let past days be edited. */
  get isReadOnly() {
    return !!isPropertyEnabled(ESettingsEditingPastVisitsDisabled) && this.endDate <= getDateStart(now())
  }

  get filter() {
    return new TeamFilter(this.selectedTeams, this.addedCarers, this.visits.models)
  }

  /**
   * The visits of the chosen teams, as stored. A carer who helps out also visits other teams' clients: when released, such a
   * visit stays on the board while it has no carer.
   */
  get shownVisits(): readonly Visit[] {
    const { filter } = this
    return this.visits.filter((visit) => {
      if (!filter.hasVisit(visit)) return !visit.isAllocated() && this.#seen.has(visit)
      this.#seen.add(visit)
      return true
    })
  }

  /**
   * Replaces visits that are being changed with their copies, as far as these belong in the list. A drop then only goes through
   * the lists on screen, not through thousands of visits.
   */
  withChanges(visits: readonly Visit[], isHere: (copy: Visit) => boolean): readonly Visit[] {
    const { filter } = this
    const { byVisit: changes } = this.changes
    if (!changes.size) return visits
    const copies = [...changes.values()].map(({ copy }) => copy)
    return [
      ...visits.filter((visit) => !changes.has(visit)),
      ...copies.filter((copy) => isHere(copy) && filter.hasVisit(copy)),
    ]
  }

  /** The working times of the chosen teams' carers, and of other carers with visits on the board. */
  get shownWorkSlots() {
    const { filter, visitsByCarer } = this
    const isShown = (id: number) => filter.hasCarer(id) || visitsByCarer.of(id).length > 0
    return (this.data?.getWorkSlots().models ?? []).filter((slot) => isShown(slot.get('nurseId')!))
  }

  get workSlotsByCarer() {
    return groupBy(this.data?.getWorkSlots() ?? [], (slot) => slot.get('nurseId'))
  }

  get absencesByCarer() {
    return groupBy(this.data?.getAbsences() ?? [], (absence) => absence.getUser())
  }

  /** The carers who work or have visits, according to what is stored. */
  get busyCarers(): readonly number[] {
    const working = this.shownWorkSlots.map((slot) => slot.get('nurseId')!)
    const enabled = working.filter((id) => vl.nurseCollection?.get(id)?.isEnabled())
    return [...new Set([...enabled, ...this.shownVisits.flatMap(carersOf)])]
  }

  /** The carers on the board. A carer who has a row keeps it, so that nothing moves when the last visit leaves the row. */
  get shownCarers(): readonly number[] {
    const changed = this.withChanges([], () => true).flatMap(carersOf)
    for (const id of [...this.busyCarers, ...changed, ...this.addedCarers]) this.#rows.add(id)
    return [...this.#rows]
  }

  /** A row for each carer, in the order of the board. */
  get lanes(): readonly Lane[] {
    const carers = vl.nurseCollection
    if (!this.data || !carers) return []
    // Carers who are missing from the list are being fetched, and get their row then.
    const known = this.shownCarers.flatMap((id) => carers.get(id) ?? [])
    return inBoardOrder(known, ({ id }) => this.#addedLast.has(id!)).map(({ id }) => this.laneOf(id!))
  }

  laneOf(carerId: number) {
    let lane = this.#lanes.get(carerId)
    if (!lane) this.#lanes.set(carerId, (lane = new Lane(this, carerId)))
    return lane
  }

  /** Whether a carer works for the whole of that time. */
  isWorkingBetween = (carerId: number, start: number, end: number) =>
    this.laneOf(carerId).isWorkingBetween(start, end)

  // Loading

  /** Shows other days. This drops unsaved changes, so ask the user first. */
  show(date: Date) {
    runInAction(() => {
      this.startDate = this.startOf(date)
      this.data = null
      this.state = 'loading'
      this.visits.destroyUpdatingModel()
      this.visits = this.#makeList()
      this.#forgetAdded()
      this.changes.drop()
    })
    return this.reload()
  }

  /** Shows another team on the same days. This drops failed changes, so ask the user first. */
  setTeam(team: Team) {
    if (team === this.team) return
    runInAction(() => {
      this.team = team
      this.#forgetAdded()
      this.changes.dropFailed()
    })
  }

  addTeam(id: number) {
    runInAction(() => {
      this.#addedLast.clear()
      if (this.team !== 'all') this.addedTeams = [...new Set([...this.addedTeams, id])]
    })
  }

  addCarer(id: number) {
    runInAction(() => {
      this.#addedLast.add(id)
      this.addedCarers = [...new Set([...this.addedCarers, id])]
    })
  }

  #forgetAdded() {
    this.addedTeams = []
    this.addedCarers = []
    this.#addedLast.clear()
    this.#rows = new Set()
    this.#seen = new WeakSet()
  }

  /**
   * Loads the days; what is there stays until then. One request runs at a time: clicking through several days loads only the
   * first and the last.
   */
  reload = (): Promise<void> => {
    this.#question++
    this.#loading ??= this.#load().finally(() => (this.#loading = null))
    return this.#loading
  }

  async #load(): Promise<void> {
    const question = this.#question
    if (!this.data) runInAction(() => (this.state = 'loading'))
    const data = new WorkDataRangeCombined({
      startTime: this.startDate,
      endTime: this.endDate,
      partial: this.isPartial,
    })
    try {
      await Promise.all([data.fetch(), loadShared('nurseCollection'), loadShared('clientCollection')])
      // Redrawing would make a drag stutter.
      while (this.data && isDragging()) await delay(100)
      if (question === this.#question) this.#takeData(data)
    } catch (error) {
      trackFault(error)
      if (question === this.#question) this.#tellFailure()
    }
    if (question !== this.#question) await this.#load()
  }

  #tellFailure() {
    if (this.data) showError(t('visits.error loading content'))
    else runInAction(() => (this.state = 'failed'))
  }

  #takeData(data: WorkDataRangeCombined) {
    runInAction(() => {
      this.data = data
      this.state = 'ready'
      this.visits.takeDay(data.get('visits'), data.get('seriesChanged'))
    })
    this.#fetchWorkers()
    this.loaded()
  }

  /** Called when the days have been loaded. */
  protected loaded(): void {}

  #makeList() {
    const list = new VisitUpdatingCollectionV2([], {
      startTime: this.startDate,
      endTime: this.endDate,
      orderByTime: true,
    })
    list.onTaken = (records) => {
      this.changes.endOvertaken()
      fetchMissingPeople(records)
    }
    // How well carers suit clients depends on both their records: keep them as fresh as on any other screen.
    list.onPolled = () => Promise.all([loadShared('nurseCollection'), loadShared('clientCollection')])
    list.onOutdated = () => this.reload()
    return list
  }

  /** Fetches carers who work on these days but aren't in the list yet, such as new ones. */
  #fetchWorkers() {
    const slots = this.data?.getWorkSlots().models ?? []
    fetchMissing(
      vl.nurseCollection,
      slots.map((slot) => slot.get('nurseId')),
    )
  }

  /** Adds or updates what an editor or a tool has stored. A failed change of the same visit no longer counts. */
  take(records: readonly Partial<VisitRecord>[]) {
    this.changes.dropFailed((visit) => records.some((record) => visit.matchesToVisit(record)))
    this.visits.take(records)
    this.#outrun()
  }

  /** Loads again if a load is under way: its answer may lack what has just been stored. */
  #outrun() {
    if (this.#loading) void this.reload()
  }

  /** Removes a visit that was deleted. */
  drop(visit: Visit) {
    const stored = this.storedOf(visit)
    this.changes.dropFailed((one) => one === stored)
    this.visits.remove(stored)
    this.#outrun()
  }

  addWorkSlot(slot: WorkSlot) {
    this.data?.getWorkSlots().add(slot, { merge: true })
    this.#outrun()
  }

  addAbsence(absence: Interruption) {
    this.data?.getAbsences().add(absence, { merge: true })
    this.#outrun()
  }

  // Changing

  /**
   * How far the change of a drawn visit has come. A visit without a change isn't observed: once it changes, a copy is drawn in
   * its place.
   */
  stateOf(visit: Visit): 'idle' | 'saving' | 'failed' {
    return VisitChange.of(visit)?.state ?? 'idle'
  }

  /** The stored visit behind a drawn one. */
  storedOf(visit: Visit) {
    return VisitChange.of(visit)?.visit ?? visit
  }

  #isSaving(visit: Visit) {
    return this.changes.byVisit.get(this.storedOf(visit))?.state === 'saving'
  }

  /**
   * Gives a visit to a carer, or moves it to another time. `start` is left out when the box keeps its place on the time axis,
   * `from` is the carer whose row it was taken from. Returns false when the change was refused; the user is told why.
   */
  async allocate(visit: Visit, carerId: number, start?: Date | number | null, from?: number | null) {
    if (this.#isSaving(visit)) return false
    const plan = planDrop(visit, { to: carerId, from, start: start == null ? null : Number(start) })
    if ('refusal' in plan) {
      showError(t(`visits.refused drop.${plan.refusal}`))
      return false
    }
    if (!Object.keys(plan.change).length) return true
    const stored = this.storedOf(visit)
    const copy = visit.clone().set(plan.change)
    const since = stored.toJSON()
    return this.changes.begin(
      new VisitChange(stored, copy, () => copy.allocate({ useVersion2: true, onlyThis: true, since })),
    )
  }

  /** Takes all carers off a visit. The visit stays where it is until the back end has agreed. */
  async release(visit: Visit) {
    if (this.#isSaving(visit)) return false
    const stored = this.storedOf(visit)
    const copy = stored.clone()
    const send = async () => void copy.set(await copy.releaseNurse({ wait: true }), { fromBackend: true })
    return this.changes.begin(new VisitChange(stored, copy, send))
  }

  /** Called when the user leaves the page, after the question about unsaved changes. */
  close() {
    this.visits.destroyUpdatingModel()
    this.changes.drop()
  }
}

function groupBy<T>(entries: Iterable<T>, keyOf: (entry: T) => number | null | undefined) {
  const groups = new Map<number, T[]>()
  for (const entry of entries) {
    const key = keyOf(entry)
    if (key == null) continue
    const group = groups.get(key)
    if (group) group.push(entry)
    else groups.set(key, [entry])
  }
  return groups
}
