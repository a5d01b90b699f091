import { compareShallow, computed, makeObservable, observableRef, runInAction, when } from 'mobx'
import { delay, now } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { getDateStart } from '../../common/dates'
import { dirtyState } from '../../common/dirty'
import { errorToastLines, isNotThere } from '../../common/errors'
import { trackFault } from '../../common/errorReports'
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
/** Whoever wants to leave the page waits no longer for a change that is being saved. */
const longestSave = 5 * TIME_SECOND

/**
 * One truth for everything that a board shows: the visits of its days, who does them, and how far each change has come. A record
 * changes only when the back end has taken the change; until then a copy with it is drawn in its place.
 */
export abstract class Board {
  /** The first midnight that is shown. */
  startDate: Date
  /** The choice of the menu. */
  team: Team
  /** "failed" when there is nothing to show; `reload` tries again. */
  state: 'loading' | 'ready' | 'failed' = 'loading'
  data: WorkDataRangeCombined | null = null
  /** All visits of the days, whatever the team. */
  visits: VisitUpdatingCollectionV2
  /** What isn't stored yet, by the visit that it changes. */
  changes: ReadonlyMap<Visit, VisitChange> = new Map()
  /** Teams and carers that were added by hand, until another day or team is chosen. */
  addedTeams: readonly number[] = []
  addedCarers: readonly number[] = []
  /** Those who were added last stand below all others. */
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
  /** Whether the visits hold only what a week's cells draw. */
  abstract readonly isPartial: boolean

  // What is shown

  get selectedTeams(): 'all' | number[] {
    return this.team === 'all' ? 'all' : [this.team, ...this.addedTeams]
  }

  /** All its days are over, and the organisation wants such days to stay as they are. */
  get isReadOnly() {
    return !!isPropertyEnabled(ESettingsEditingPastVisitsDisabled) && this.endDate <= getDateStart(now())
  }

  get filter() {
    return new TeamFilter(this.selectedTeams, this.addedCarers, this.visits.models)
  }

  /**
   * The visits of the chosen teams, as they are stored. Who helps out also visits other teams' clients: one that is released here
   * stays while it has nobody.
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
   * Puts the copies that belong to a list in the place of the visits that are being changed. So a drop looks at the lists that
   * are drawn, and not at thousands of visits.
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

  /** The working times of the carers of the chosen teams. */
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

  /** Who works or has visits, as it is stored. */
  get busyCarers(): readonly number[] {
    const working = this.shownWorkSlots.map((slot) => slot.get('nurseId')!)
    const enabled = working.filter((id) => vl.nurseCollection?.get(id)?.isEnabled())
    return [...new Set([...enabled, ...this.shownVisits.flatMap(carersOf)])]
  }

  /** Whom the board shows. Who has a row keeps it, so that nothing moves when the last visit leaves it. */
  get shownCarers(): readonly number[] {
    const changed = this.withChanges([], () => true).flatMap(carersOf)
    for (const id of [...this.busyCarers, ...changed, ...this.addedCarers]) this.#rows.add(id)
    return [...this.#rows]
  }

  /** A row for each of them, in their order. */
  get lanes(): readonly Lane[] {
    const carers = vl.nurseCollection
    if (!this.data || !carers) return []
    // Who is missing in the list is being fetched, and joins then.
    const known = this.shownCarers.flatMap((id) => carers.get(id) ?? [])
    return inBoardOrder(known, ({ id }) => this.#addedLast.has(id!)).map(({ id }) => this.laneOf(id!))
  }

  laneOf(carerId: number) {
    let lane = this.#lanes.get(carerId)
    if (!lane) this.#lanes.set(carerId, (lane = new Lane(this, carerId)))
    return lane
  }

  /** Whether a carer works through the whole of it. */
  isWorkingBetween = (carerId: number, start: number, end: number) =>
    this.laneOf(carerId).isWorkingBetween(start, end)

  // Loading

  /** Shows other days. Unsaved changes are asked about before: they go. */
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

  /** Shows another team of the same days. Unsaved changes are asked about before: they go. */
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

  /** Loads the days; what is there stays meanwhile. One request at a time: who clicks on gets the last day only. */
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
      // Drawing it anew would make what is being dragged falter.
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

  /** The days have been loaded. */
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
    // What a carer's or client's record says of who suits whom is as old as on any other screen.
    list.onPolled = () => Promise.all([loadShared('nurseCollection'), loadShared('clientCollection')])
    list.onOutdated = () => this.reload()
    return list
  }

  /** Somebody new may be at work before the list of carers is loaded again. */
  #fetchWorkers() {
    const slots = this.data?.getWorkSlots().models ?? []
    fetchMissing(
      vl.nurseCollection,
      slots.map((slot) => slot.get('nurseId')),
    )
  }

  /** Puts in what an editor or a tool has stored. */
  take(records: readonly Partial<VisitRecord>[]) {
    this.#forgetFailed((visit) => records.some((record) => visit.matchesToVisit(record)))
    this.visits.take(records)
    this.#outrun()
  }

  /** A load under way may lack what was stored here meanwhile: then it is asked anew. */
  #outrun() {
    if (this.#loading) void this.reload()
  }

  /** Takes off what was deleted. */
  drop(visit: Visit) {
    const stored = this.storedOf(visit)
    this.#forgetFailed((one) => one === stored)
    this.visits.remove(stored)
    this.#outrun()
  }

  /** After changes of many visits on the back end. */
  refresh() {
    return this.reload()
  }

  /** A new or changed working time. */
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

  /** The changes that the network lost. */
  get failed(): readonly VisitChange[] {
    return [...this.changes.values()].filter(({ state }) => state === 'failed')
  }

  /**
   * How far the change of a drawn visit has come. Of one that is as stored nothing is watched: as soon as it changes, a copy takes
   * its place.
   */
  stateOf(visit: Visit): 'idle' | 'saving' | 'failed' {
    return VisitChange.of(visit)?.state ?? 'idle'
  }

  /** The visit as it is stored, for one that is drawn. */
  storedOf(visit: Visit) {
    return VisitChange.of(visit)?.visit ?? visit
  }

  #isSaving(visit: Visit) {
    return this.changes.get(this.storedOf(visit))?.state === 'saving'
  }

  /**
   * Gives a visit to a carer, or another time. `start` is left out when its box lies where it was on the time axis, `from` is the
   * carer out of whose lane it was taken. False when it was refused; the reason is told.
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

  /** Takes all carers off a visit. It stays where it is until the back end has agreed. */
  async release(visit: Visit) {
    if (this.#isSaving(visit)) return false
    const stored = this.storedOf(visit)
    const copy = stored.clone()
    const send = async () => void copy.set(await copy.releaseNurse({ wait: true }), { fromBackend: true })
    return this.#begin(new VisitChange(stored, copy, send))
  }

  /** Sends what the network lost, each once. */
  retry = async () => {
    await Promise.all(this.failed.map((change) => this.#send(change)))
  }

  #begin(change: VisitChange) {
    this.#setChanges(new Map(this.changes).set(change.visit, change))
    return this.#send(change)
  }

  /** Answers false when the back end has refused it: then the visit is as it was, or as somebody else has changed it. */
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
      trackFault(error)
      if (isLost(error)) {
        runInAction(() => (change.state = 'failed'))
        this.#endOvertaken()
        return true
      }
      const stored = parseStoredVisits(error)
      runInAction(() => {
        this.#end(change)
        this.visits.take(stored)
        if (isNotThere(error)) this.visits.remove(change.visit)
      })
      // It was taken the first time, only the answer was lost.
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

  /** A failed change goes when it turns out to be stored, and with a word when somebody has planned, begun or deleted the visit since. */
  #endOvertaken() {
    const rest = new Map(this.changes)
    for (const [visit, { state, seen, copy }] of this.changes) {
      const isThere = this.visits.has(visit)
      if (state === 'saving' || (isThere && standsAlike(visit.attributes, seen))) continue
      rest.delete(visit)
      // The copy of one that is being released keeps its carers.
      const isStored = standsAlike(copy.attributes, seen)
        ? !visit.isAllocated()
        : standsAlike(visit.attributes, copy.attributes)
      if (!isThere) showError(t('form.schedule.no longer planned'))
      else if (!isStored) showError(t('errors.2030'))
    }
    if (rest.size < this.changes.size) this.#setChanges(rest)
  }

  /** What was failed of a visit is done with once this user has stored something else of it. */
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

  /** Who drops a visit and goes on to the next day is asked only about what can't be saved. */
  settled() {
    const isDone = () => ![...this.changes.values()].some(({ state }) => state === 'saving')
    return when(isDone, { timeout: longestSave }).catch(() => undefined)
  }

  /** The page is left. Whoever leaves it with something unsaved has been asked. */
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

/** No answer, or one that says nothing of the change itself: sent again it may succeed. */
const isLost = (error: unknown) =>
  error instanceof RequestError && (error.status < 400 || error.status === 401 || error.status >= 500)

/** Whether a visit stands on the board alike in two states: with whom, when and how. */
const standsAlike = (one: VisitRecord, other: VisitRecord) =>
  (['nurse_id', 'additionalUsers', 'plannedStartTime', 'plannedEndTime', 'status'] as const).every(
    (name) => String(one[name]) === String(other[name]),
  )
