import { compareShallow, computed, makeObservable, observableRef, runInAction, when } from 'mobx'
import { delay, now } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { getDateStart } from '../../common/dates'
import { dirtyState } from '../../common/dirty'
import { errorToastLines, isNotThere } from '../../common/errors'
import { trackFailedAction, trackFault } from '../../common/errorReports'
import { RequestError } from '../../common/http'
import { isPropertyEnabled } from '../../common/properties'
import { ESettingsEditingPastVisitsDisabled } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Interruption } from '../../model/interruption/Interruption'
import { loadShared } from '../../model/sharedData'
import { fetchMissing, fetchMissingPeople } from '../../model/visit/fetchMissingPeople'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { parseStoredVisits } from '../../model/visit/visitAnswers'
import { VisitsByCarer } from '../../model/visit/VisitsByCarer'
import type { WorkSlot } from '../../model/work/WorkSlot'
import { isDragging } from '../../ui/drag'
import { showError } from '../../ui/toasts'
import { inBoardOrder } from './carerOrder'
import { planDrop } from './dropRules'
import { Lane } from './Lane'
import { carersOf, TeamFilter, type Team } from './TeamFilter'
import { VisitChange } from './VisitChange'
import { VisitUpdatingCollectionV2 } from './VisitUpdatingCollectionV2'
import { WorkDataRangeCombined } from './WorkDataRangeCombined'

const stable = computed({ equals: compareShallow })
/** The longest that leaving the page waits for a change that is being saved. */
const longestSave = 5 * TIME_SECOND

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
  /** Changes that aren't stored yet, by visit. */
  changes: ReadonlyMap<Visit, VisitChange> = new Map()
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
      changes: observableRef,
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
      hasUnsaved: computed,
      failed: stable,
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
    const { changes, filter } = this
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
      this.#setChanges(new Map())
    })
    return this.reload()
  }

  /** Shows another team on the same days. This drops failed changes, so ask the user first. */
  setTeam(team: Team) {
    if (team === this.team) return
    runInAction(() => {
      this.team = team
      this.#forgetAdded()
      this.#setChanges(new Map([...this.changes].filter(([, change]) => change.state === 'saving')))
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
      this.#endOvertaken()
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

  /** Adds or updates what an editor or a tool has stored. */
  take(records: readonly Partial<VisitRecord>[]) {
    this.#forgetFailed((visit) => records.some((record) => visit.matchesToVisit(record)))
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
    this.#forgetFailed((one) => one === stored)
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

  get hasUnsaved() {
    return this.changes.size > 0
  }

  /** The changes that failed because of the network. */
  get failed(): readonly VisitChange[] {
    return [...this.changes.values()].filter(({ state }) => state === 'failed')
  }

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
    return this.changes.get(this.storedOf(visit))?.state === 'saving'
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
    return this.#begin(
      new VisitChange(stored, copy, () => copy.allocate({ useVersion2: true, onlyThis: true, since })),
    )
  }

  /** Takes all carers off a visit. The visit stays where it is until the back end has agreed. */
  async release(visit: Visit) {
    if (this.#isSaving(visit)) return false
    const stored = this.storedOf(visit)
    const copy = stored.clone()
    const send = async () => void copy.set(await copy.releaseNurse({ wait: true }), { fromBackend: true })
    return this.#begin(new VisitChange(stored, copy, send))
  }

  /** Sends the failed changes again, each of them once. */
  retry = async () => {
    await Promise.all(this.failed.map((change) => this.#send(change)))
  }

  #begin(change: VisitChange) {
    this.#setChanges(new Map(this.changes).set(change.visit, change))
    return this.#send(change)
  }

  /** Returns false when the back end has refused the change: the visit is then as it was, or as somebody else has changed it. */
  async #send(change: VisitChange) {
    runInAction(() => (change.state = 'saving'))
    await this.visits.catchUp()
    try {
      await change.send()
      runInAction(() => {
        this.#end(change)
        this.visits.take([change.copy.toJSON()])
      })
      return true
    } catch (error) {
      trackFailedAction(error)
      if (isLost(error)) {
        // Perhaps only the answer was lost. The poll that has just begun tells.
        await this.visits.catchUp()
        runInAction(() => {
          change.state = 'failed'
          this.#endOvertaken()
        })
        return true
      }
      const stored = parseStoredVisits(error)
      runInAction(() => {
        this.#end(change)
        this.visits.take(stored)
        if (isNotThere(error)) this.visits.remove(change.visit)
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
    if (this.changes.get(change.visit) !== change) return
    const rest = new Map(this.changes)
    rest.delete(change.visit)
    this.#setChanges(rest)
  }

  /**
   * Drops failed changes that turn out to be stored. Those to a visit that somebody has since planned, begun or deleted are
   * dropped with a message.
   */
  #endOvertaken() {
    const rest = new Map(this.changes)
    for (const [visit, { state, seen, copy }] of this.changes) {
      const isThere = this.visits.has(visit)
      if (state === 'saving' || (isThere && standsAlike(visit.attributes, seen))) continue
      rest.delete(visit)
      // The copy of a visit that is being released still has its carers.
      const isStored = standsAlike(copy.attributes, seen)
        ? !visit.isAllocated()
        : standsAlike(visit.attributes, copy.attributes)
      if (!isThere) showError(t('form.schedule.no longer planned'))
      else if (!isStored) showError(t('errors.2030'))
    }
    if (rest.size < this.changes.size) this.#setChanges(rest)
  }

  /** Drops the failed change of a visit once this user has stored something else for it. */
  #forgetFailed(isMeant: (visit: Visit) => boolean) {
    const rest = [...this.changes].filter(([visit, { state }]) => state === 'saving' || !isMeant(visit))
    if (rest.length < this.changes.size) this.#setChanges(new Map(rest))
  }

  #setChanges(changes: ReadonlyMap<Visit, VisitChange>) {
    runInAction(() => (this.changes = changes))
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
    const isDone = () => ![...this.changes.values()].some(({ state }) => state === 'saving')
    return when(isDone, { timeout: longestSave }).catch(() => undefined)
  }

  /** Called when the user leaves the page, after the question about unsaved changes. */
  close() {
    this.visits.destroyUpdatingModel()
    this.#setChanges(new Map())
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

/** No answer, or one that says nothing about the change itself: sending it again may succeed. */
const isLost = (error: unknown) =>
  error instanceof RequestError && (error.status < 400 || error.status === 401 || error.status >= 500)

/** Whether two versions of a visit look the same on the board: carers, times and status. */
const standsAlike = (one: VisitRecord, other: VisitRecord) =>
  (['nurse_id', 'additionalUsers', 'plannedStartTime', 'plannedEndTime', 'status'] as const).every(
    (name) => String(one[name]) === String(other[name]),
  )
