import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import { delay, now } from '../../common/clock'
import { TIME_MINUTE } from '../../common/constants'
import { isQuotaError, trackErrorMsg, trackFault } from '../../common/errorReports'
import { vent } from '../../common/events'
import { storage } from '../../common/storage'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import type { Client } from '../../model/client/Client'
import { EVisitStatusOk, EVisitStatusRestarted, EVisitStatusStarted } from '../../model/visit/constants'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { getClient, refreshClient } from '../../offline/ClientFactory'
import { locationFetcher } from '../../offline/locationFetcher'
import type { MobileVisit } from '../../offline/MobileVisit'
import { pouchManager } from '../../offline/theCache'
import { VisitFactory } from '../../offline/VisitFactory'
import { track, trackPage } from '../../platform/analytics'
import { ask } from '../../ui/dialog'
import { getActualEndTimeFromNow, getActualStartTimeFromNow, type ActualTimes } from '../../ui/time/timeRange'
import { showError } from '../../ui/toasts'
import { getActualTimes } from './getActualTimes'
import type { Place } from './LocationCheck'
import { askForPlace } from './LocationCheckDialog'
import {
  getProcessText,
  getSpecialServiceId,
  isLocationCheckNeeded,
  isShortVisit,
  type VisitMoment,
} from './visitRules'

/** The second tap of a double tap must not start the visit that the first has opened, nor end what it has started. */
const doubleTap = 500

/** A carer's work on one visit: it is read, started, documented, ended and opened again. */
export class VisitProcess {
  /** "working": from a press of the big button until what it does is done. "left": another screen is on its way. */
  state: 'loading' | 'ready' | 'working' | 'left' = 'loading'
  visit: MobileVisit | null = null
  /** Nobody's for a carer task. */
  client: Client | null = null
  /** The visit is documented all the same. */
  isClientMissing = false
  /** The office shall hear of this visit when it ends. A reload or the lock screen must not undo it. */
  notifyManager: boolean
  /** Why the last save could not be kept. */
  failure: string | null = null
  readonly #id: number
  readonly #notifyKey: string
  readonly #factory = new VisitFactory()
  #isOpen = false
  #caughtUp: Promise<void> = Promise.resolve()

  constructor(id: number) {
    this.#id = id
    this.#notifyKey = `visitNotify_${id}`
    this.notifyManager = storage.read<boolean>(this.#notifyKey)?.value ?? false
    makeAutoObservable(this, { visit: observableRef, client: observableRef })
  }

  /** The answer ends it, when the screen goes. */
  open() {
    this.#isOpen = true
    if (vl.phoneApp) trackPage('Visit process')
    void this.load()
    const stopListening = vent.on('global:focus', () => (this.#caughtUp = this.#catchUp()))
    return () => {
      stopListening()
      this.#isOpen = false
      this.#factory.destroy()
    }
  }

  async load() {
    this.state = 'loading'
    const isTapOver = delay(doubleTap)
    const visit = await this.#factory.createAndFetchSingleVisitModel(this.#id).catch(() => null)
    if (!this.#isOpen) return
    if (!visit) {
      this.leave()
      return
    }
    addSpecialService(visit)
    // What was recorded must not wait for the client: the phone may not have it, and no network.
    await Promise.race([this.loadClient(visit), isTapOver])
    runInAction(() => (this.visit = visit))
    await isTapOver
    this.go('loading', 'ready')
  }

  async loadClient(visit = this.visit) {
    if (!visit?.isTaskTypeVisit()) return
    this.isClientMissing = false
    try {
      const client = await getClient(visit.getClientId()!)
      runInAction(() => (this.client = client))
      void refreshClient(client)
      if (this.#isOpen) AuditTrigger.triggerClientRead(client.id, AuditTrigger.CATEGORY_PATIENT_INFORMATION)
    } catch (error) {
      trackFault(error)
      runInAction(() => (this.isClientMissing = true))
    }
  }

  /** The carer may have gone on with this visit in another tab. */
  async #catchUp() {
    if (!this.visit) return
    await this.#factory.catchUp(this.visit)
    addSpecialService(this.visit)
  }

  /** Leaves everything as it stands; what was typed is on the device. */
  closeVisit() {
    this.#track('close')
    this.leave()
  }

  /** What the big button does: the next thing. */
  async processVisit() {
    const { visit } = this
    if (this.state !== 'ready' || !visit || !getProcessText(visit)) return
    this.state = 'working'
    this.failure = null
    try {
      // The press may be what has brought the carer back from another window.
      await this.#caughtUp
      await (visit.isStarted() ? this.#end(visit) : this.#start(visit))
    } finally {
      this.go('working', 'ready')
    }
  }

  /** Notes that this device has stored can't be read now; they are joined with the new ones once they can. */
  get hasUnreadNotes() {
    return this.visit !== null && pouchManager.isUnread(this.visit)
  }

  setNotes(notes: string) {
    this.visit?.set('notes', notes)
  }

  setActualTimes(times: ActualTimes) {
    this.visit?.set(times)
  }

  setNotifyManager(notify: boolean) {
    this.notifyManager = notify
    storage.write({ id: this.#notifyKey, value: notify })
  }

  /** Starts a visit, or opens one again that was done. */
  async #start(visit: MobileVisit) {
    const place = await this.#findPlace(visit, 'start')
    if (!place) return
    this.#track('start')
    const started = this.#save(visit, {
      actualStartTime: visit.get('actualStartTime') ?? getActualStartTimeFromNow(visit.getPlannedStartTime()),
      userStartTime: visit.get('userStartTime') ?? now(),
      status: visit.isComplete() ? EVisitStatusRestarted : EVisitStatusStarted,
      visitLocation: withPlace(visit, 'start', place),
      notify: false,
    })
    await Promise.all([started, delay(doubleTap)])
  }

  async #end(visit: MobileVisit) {
    if (!(await confirmLength(visit))) return
    const place = await this.#findPlace(visit, 'end')
    if (!place) return
    this.#track('complete')
    const start = visit.get('actualStartTime')
    const end = visit.get('actualEndTime') ?? (start && getActualEndTimeFromNow(start))
    if (!start || !end || end <= start) {
      showError(t('general.invalid times'))
      trackErrorMsg('Visit actual end time must be later than visit actual start time')
      return
    }
    visit.updateElements()
    const isSaved = await this.#save(visit, {
      actualEndTime: end,
      userEndTime: visit.get('userEndTime') ?? now(),
      status: EVisitStatusOk,
      visitLocation: withPlace(visit, 'end', place),
      notify: this.notifyManager,
    })
    if (isSaved && this.#isOpen) this.leave()
  }

  /** Where the carer is, as far as that is known; null when the carer was asked and doesn't go on. */
  async #findPlace(visit: MobileVisit, moment: VisitMoment): Promise<Place | null> {
    const position = locationFetcher.getLastKnownLocation()
    return isLocationCheckNeeded(visit, this.client, moment, position)
      ? askForPlace(visit, visit.getLocation(this.client))
      : (position?.coords ?? {})
  }

  /**
   * The changes show at once. When the device can't keep the save, what was there comes back, and the carer is told:
   * no visit may look done that will never be sent.
   */
  async #save(visit: MobileVisit, changes: Partial<VisitRecord>) {
    const before = Object.fromEntries(
      Object.keys(changes).map((name) => [name, visit.attributes[name as keyof VisitRecord]]),
    )
    visit.set(changes)
    try {
      await this.#factory.save(visit)
      // The queue has its own copy; a later save must not tell the office again.
      if (visit.get('notify')) visit.set('notify', false)
      return true
    } catch (error) {
      visit.set(before)
      const advice = t(isQuotaError(error) ? 'quota.error' : 'general.unexpected error mobile')
      runInAction(() => (this.failure = `${t('general.save failed')} ${advice}`))
      return false
    }
  }

  /** Another state may have come meanwhile. */
  private go(from: typeof this.state, to: typeof this.state) {
    if (this.state === from) this.state = to
  }

  private leave() {
    this.state = 'left'
    storage.remove(this.#notifyKey)
    void vl.router?.navigate('#', { trigger: true })
  }

  #track(action: string) {
    track('nurseProcessVisit', action, { visit: this.#id })
  }
}

/** It isn't the carer's change: it is kept with the next one. */
function addSpecialService(visit: MobileVisit) {
  const id = getSpecialServiceId()
  if (id === null || visit.isTask() || visit.hasService(id)) return
  visit.set('services', [...(visit.get('services') ?? []), id], { doNotCache: true })
}

async function confirmLength(visit: MobileVisit) {
  const reported = getActualTimes(visit.attributes).duration / TIME_MINUTE
  const planned = visit.getDuration()
  if (!isShortVisit(reported, planned)) return true
  return ask({
    title: t('visits.confirm short visit'),
    text: t('visits.short visit', { reported, planned }),
    action: t('general.yes'),
  })
}

/** The place of a start or end is recorded once. */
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
