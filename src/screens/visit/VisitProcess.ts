import { compareStructural, makeObservable, observableRef, reaction, runInAction } from 'mobx'
import { now } from '../../common/clock'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { getShortTimeStringFromTimestamp } from '../../common/dates'
import { storage } from '../../common/storage'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { isMarkOf, marksIn } from '../../model/service/medicineMark'
import { EVisitStatusOk, EVisitStatusRestarted, EVisitStatusStarted } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { VisitAssignToCarer } from '../../model/visit/VisitAssignToCarer'
import type { CancellationReason, VisitRecord } from '../../model/visit/VisitRecord'
import { locationFetcher } from '../../offline/locationFetcher'
import type { MobileVisit } from '../../offline/MobileVisit'
import { ask } from '../../ui/dialog'
import type { Place } from './LocationCheck'
import { askForPlace } from './LocationCheckDialog'
import { OpenVisit } from './OpenVisit'
import {
  getActualTimes,
  getEndTimes,
  getStartTimes,
  pause,
  withCount,
  type ReportedTimes,
} from './reportedTimes'
import {
  canCancel,
  canUncancel,
  getProcessText,
  isMine,
  isLocationCheckNeeded,
  isShortVisit,
  type VisitMoment,
} from './visitRules'

interface CancellationDraft {
  reason: CancellationReason | ''
  notes: string
}

const noCancellation: CancellationDraft = { reason: '', notes: '' }

/** The main carer's work on a visit: starting, documenting, ending, reopening or cancelling it. */
export class VisitProcess extends OpenVisit {
  /** Whether the office is notified of this visit when it ends. A reload or the lock screen must not undo the choice. */
  notifyManager: boolean
  /** Whether the carer is about to cancel the visit. Meanwhile it can't be started or ended. */
  cancellationInfoVisible = false
  /** What the carer has entered to cancel the visit. A reload must not lose it. */
  cancellationDraft: CancellationDraft
  readonly #notifyKey: string
  readonly #cancellationKey: string

  constructor(id: number) {
    super(id)
    this.#notifyKey = `visitNotify_${id}`
    this.notifyManager = storage.read<boolean>(this.#notifyKey)?.value ?? false
    this.#cancellationKey = `visitCancellation_${id}`
    this.cancellationDraft = storage.read<CancellationDraft>(this.#cancellationKey)?.value ?? noCancellation
    makeObservable(this, {
      notifyManager: observableRef,
      cancellationInfoVisible: observableRef,
      cancellationDraft: observableRef,
    })
  }

  override open() {
    const close = super.open()
    // Everybody must know of a dose at once, not only when the visit ends. If the queue can't take it now, it goes then.
    const stopWatching = reaction(
      () => this.#ownDoses(),
      (doses, before) => {
        if (doses && before) this.factory.save(this.visit!).catch(() => undefined)
      },
      { equals: compareStructural },
    )
    return () => {
      stopWatching()
      close()
    }
  }

  /** The doses that this carer has marked on a visit under way. */
  #ownDoses() {
    const { visit } = this
    if (!visit?.isStarted() || !isMine(visit)) return null
    const marks = (visit.get('serviceValues') ?? []).flatMap(({ value }) => marksIn(value) ?? [])
    return marks.filter((mark) => isMarkOf(mark, vl.user.id))
  }

  protected override async refresh() {
    await super.refresh()
    if (this.visit?.getActivityOf(vl.user.id)) this.goTo('visit/additionalcarer')
  }

  get processText() {
    return this.visit && getProcessText(this.visit)
  }

  get isCancelling() {
    return this.cancellationInfoVisible && this.visit !== null && canCancel(this.visit)
  }

  setNotes(notes: string) {
    this.visit?.set('notes', notes)
  }

  setTimes(times: Partial<ReportedTimes>) {
    this.visit?.set(times)
  }

  setNotifyManager(notify: boolean) {
    runInAction(() => (this.notifyManager = notify))
    storage.write({ id: this.#notifyKey, value: notify })
  }

  toggleVisitCancellation() {
    runInAction(() => (this.cancellationInfoVisible = !this.cancellationInfoVisible))
  }

  setCancellationDraft(values: Partial<CancellationDraft>) {
    runInAction(() => (this.cancellationDraft = { ...this.cancellationDraft, ...values }))
    storage.writeDraft(this.#cancellationKey, this.cancellationDraft)
  }

  protected async process(visit: MobileVisit) {
    if (this.isCancelling) return
    await (visit.isStarted() ? this.#end(visit) : this.#start(visit))
  }

  /** Starts a visit, or reopens one that was done. */
  async #start(visit: MobileVisit) {
    const place = await this.#findPlace(visit, 'start')
    if (!place) return
    this.track('start')
    const isComplete = visit.isComplete()
    const plan = this.planOfToday(visit)
    await this.outlastDoubleTap(
      this.#save(visit, () =>
        visit.set({
          ...plan,
          ...getStartTimes(visit.attributes, plan.plannedStartTime, isComplete),
          userStartTime: visit.get('userStartTime') ?? now(),
          status: isComplete ? EVisitStatusRestarted : EVisitStatusStarted,
          visitLocation: withPlace(visit, 'start', place),
          notify: false,
        }),
      ),
    )
  }

  async #end(visit: MobileVisit) {
    if (!(await confirmLength(visit))) return
    const place = await this.#findPlace(visit, 'end')
    if (!place) return
    this.track('complete')
    const times = getEndTimes(getTimes(visit))
    if (!times) {
      this.refuseTimes()
      return
    }
    visit.updateElements()
    const isSaved = await this.#save(visit, () =>
      visit.set({
        ...times,
        userEndTime: visit.get('userEndTime') ?? now(),
        status: EVisitStatusOk,
        visitLocation: withPlace(visit, 'end', place),
        notify: this.notifyManager,
      }),
    )
    if (!isSaved) return
    storage.remove(this.#cancellationKey)
    if (this.isOpen) this.leave()
  }

  cancelVisit(reason: CancellationReason, notes: string) {
    return this.work(async (visit) => {
      if (!canCancel(visit)) return
      const cancel = () => {
        // The count pauses until the visit is reopened.
        const times = getTimes(visit)
        if (times.resumedAt) visit.set(pause(times))
        visit.setAsCancelled(reason, notes)
        visit.set('notify', true)
      }
      if (!(await this.outlastDoubleTap(this.#save(visit, cancel)))) return
      storage.remove(this.#cancellationKey)
      runInAction(() => {
        this.cancellationInfoVisible = false
        this.cancellationDraft = noCancellation
      })
    })
  }

  uncancelVisit() {
    return this.work(async (visit) => {
      if (!canUncancel(visit)) return
      const uncancel = () => {
        visit.setAsNotStarted()
        visit.set('notify', true)
      }
      await this.outlastDoubleTap(this.#save(visit, uncancel))
    })
  }

  addService(id: number) {
    return this.work((visit) => this.#save(visit, () => visit.addService(id)))
  }

  /** Fails when the back end refuses; the visit then stays with this carer. */
  assignToCarer(nurse_id: number) {
    return this.work(async (visit) => {
      await new VisitAssignToCarer({ ...visit.toJSON(), before: undefined, nurse_id }).save()
      if (this.isOpen) this.leave()
    })
  }

  /** Where the carer is, as far as that is known; null when the carer was asked and doesn't continue. */
  async #findPlace(visit: MobileVisit, moment: VisitMoment): Promise<Place | null> {
    const position = locationFetcher.getLastKnownLocation()
    return isLocationCheckNeeded(visit, this.client, moment, position)
      ? askForPlace(visit, visit.getLocation(this.client))
      : (position?.coords ?? {})
  }

  async #save(visit: MobileVisit, change: () => unknown) {
    const isSaved = await this.save(visit, change)
    // The queue has its own copy; a later save must not tell the office again.
    if (isSaved && visit.get('notify')) visit.set('notify', false)
    return isSaved
  }

  protected override leave() {
    storage.remove(this.#notifyKey)
    super.leave()
  }
}

/** The times that the main carer reports for a visit. */
export const getTimes = (visit: Visit): ReportedTimes =>
  visit.isStarted() ? withCount(visit.attributes) : visit.attributes

async function confirmLength(visit: MobileVisit) {
  const planned = visit.getDuration()
  const action = t('general.yes')
  const { actualStartTime, actualEndTime } = getEndTimes(getTimes(visit)) ?? {}
  const length = (actualEndTime ?? 0) - (actualStartTime ?? 0)
  // A visit that the carer forgot to end is ended hours later, or the next morning. After the clock was set back, the end is a
  // day later.
  if (length >= planned * TIME_MINUTE + TIME_HOUR)
    return ask({
      title: t('visits.confirm long visit'),
      text: t('visits.long visit', { reported: getShortTimeStringFromTimestamp(length, true), planned }),
      action,
    })
  const reported = getActualTimes(getTimes(visit)).duration / TIME_MINUTE
  if (!isShortVisit(reported, planned)) return true
  return ask({
    title: t('visits.confirm short visit'),
    text: t('visits.short visit', { reported, planned }),
    action,
  })
}

/** The place of a start or end is recorded only once. */
function withPlace(visit: MobileVisit, moment: VisitMoment, place: Place): VisitRecord['visitLocation'] {
  const recorded = visit.get('visitLocation')
  const { latitude = 0, longitude = 0, accuracy = 0 } = place
  if (moment === 'start')
    return visit.hasStartLocation()
      ? recorded
      : {
          ...recorded,
          startLocationLat: latitude,
          startLocationLon: longitude,
          startLocationAccuracy: accuracy,
        }
  return visit.hasEndLocation()
    ? recorded
    : { ...recorded, endLocationLat: latitude, endLocationLon: longitude, endLocationAccuracy: accuracy }
}
