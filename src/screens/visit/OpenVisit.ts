import { makeObservable, observableRef, runInAction } from 'mobx'
import { delay, now } from '../../common/clock'
import { compareDays } from '../../common/dates'
import { isQuotaError, trackErrorMsg, trackFault } from '../../common/errorReports'
import { vent } from '../../common/events'
import { t, type TextKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import type { Client } from '../../model/client/Client'
import type { Model } from '../../model/Model'
import type { PathValues } from '../../model/paths'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { getClient, refreshClient } from '../../offline/ClientFactory'
import type { MobileVisit } from '../../offline/MobileVisit'
import type { Savable } from '../../offline/PouchSaveManager'
import { pouchManager } from '../../offline/theCache'
import { VisitFactory } from '../../offline/VisitFactory'
import { track, trackPage } from '../../platform/analytics'
import { showError } from '../../ui/toasts'
import { keepFresh } from '../../ui/useRefresh'
import { getSpecialServiceId } from './visitRules'

type Plan = Pick<VisitRecord, 'plannedStartTime' | 'plannedEndTime' | 'recurrenceInfo'>

const planOf = ({ attributes: { plannedStartTime, plannedEndTime, recurrenceInfo } }: MobileVisit): Plan => ({
  plannedStartTime,
  plannedEndTime,
  recurrenceInfo,
})

/** The second tap of a double tap must not start the visit that the first has opened, nor end the one that it has started. */
const doubleTap = 500

/** A visit that one of its carers has open: it is loaded, kept in step with other tabs, changed and saved. */
export abstract class OpenVisit {
  /** "working": while an action runs that ends with a save. "left": another screen is about to open. */
  state: 'loading' | 'ready' | 'working' | 'left' = 'loading'
  visit: MobileVisit | null = null
  /** Null for a carer task, and until the client has loaded. */
  client: Client | null = null
  /** Whether the client couldn't be loaded. The visit can still be documented. */
  isClientMissing = false
  /** Why the last save couldn't be stored on the device. */
  failure: string | null = null
  protected isOpen = false
  protected readonly factory = new VisitFactory()
  #caughtUp: Promise<void> = Promise.resolve()
  /** The plan as it was when the visit was opened. */
  #plan: Plan | null = null

  constructor(protected readonly id: number) {
    makeObservable(this, {
      state: observableRef,
      visit: observableRef,
      client: observableRef,
      isClientMissing: observableRef,
      failure: observableRef,
    })
  }

  /** The text on the big button for the next step; null when there is nothing that this carer can do. */
  abstract get processText(): TextKey | null

  /** What the big button does. */
  protected abstract process(visit: MobileVisit): Promise<unknown>

  private mark(values: Partial<Pick<this, 'state' | 'visit' | 'client' | 'isClientMissing' | 'failure'>>) {
    runInAction(() => Object.assign(this, values))
  }

  /** Opens the visit until the returned function is called. */
  open() {
    this.isOpen = true
    if (vl.phoneApp) trackPage('Visit process')
    void this.load()
    const stopListening = vent.on('global:focus', () => (this.#caughtUp = this.catchUp()))
    // A visit can be open for a whole night, while colleagues give medicines and the office pins notes.
    const stopRefreshing = keepFresh(() => {
      if (this.client) void refreshClient(this.client)
      void this.refresh()
    })
    return () => {
      stopListening()
      stopRefreshing()
      this.isOpen = false
      this.factory.destroy()
    }
  }

  async load() {
    this.mark({ state: 'loading' })
    const isTapOver = delay(doubleTap)
    const visit = await this.factory.createAndFetchSingleVisitModel(this.id).catch(() => null)
    if (!this.isOpen) return
    if (!visit) {
      this.leave()
      return
    }
    addSpecialService(visit)
    this.#plan = planOf(visit)
    // What was recorded must not wait for the client's record, which may not be on the phone while there is no network.
    await Promise.race([this.loadClient(visit), isTapOver])
    this.mark({ visit })
    await isTapOver
    this.#go('loading', 'ready')
    void this.refresh()
  }

  async loadClient(visit = this.visit) {
    if (!visit?.isClientVisit()) return
    this.mark({ isClientMissing: false })
    try {
      const client = await getClient(visit.getClientId()!)
      this.mark({ client })
      void this.#askAbout(client)
    } catch (error) {
      trackFault(error)
      this.mark({ isClientMissing: true })
    }
  }

  /** What the phone has is drawn first, and then brought up to date. */
  async #askAbout(client: Client) {
    await delay(doubleTap)
    void refreshClient(client)
    if (this.isOpen) AuditTrigger.triggerClientRead(client.id, AuditTrigger.CATEGORY_PATIENT_INFORMATION)
  }

  /** The carer may have gone on with this visit in another tab. */
  protected async catchUp() {
    if (!this.visit) return
    await this.factory.catchUp(this.visit)
    addSpecialService(this.visit)
  }

  /** Takes over what others have recorded and planned. */
  protected async refresh() {
    await this.#caughtUp
    const { visit } = this
    if (!visit || this.state !== 'ready') return
    await this.factory.refresh(visit)
    addSpecialService(visit)
  }

  /** Called when the office has changed the carer's role on the visit. Main and additional carers have different screens. */
  protected goTo(screen: 'visit' | 'visit/additionalcarer') {
    if (!this.isOpen) return
    this.mark({ state: 'left' })
    void vl.router?.navigate(`#${screen}/${this.id}`, { trigger: true, replace: true })
  }

  /**
   * The plan with which the carer begins now. The office may have moved the visit to another day while it was open at the
   * client's door: with the new plan it would count as done on that day, at a time that is still to come, and nobody would go.
   */
  protected planOfToday(visit: MobileVisit): Plan {
    const [opened, present] = [this.#plan, planOf(visit)]
    const isToday = ({ plannedStartTime: start }: Plan) => start !== null && compareDays(start, now())
    const isBegun = visit.isStarted() || visit.isComplete()
    return !isBegun && opened && isToday(opened) && !isToday(present) ? opened : present
  }

  /** Leaves the visit as it is. What was typed is already on the device. */
  closeVisit() {
    this.track('close')
    this.leave()
  }

  async processVisit() {
    if (this.processText) await this.work((visit) => this.process(visit))
  }

  /** Whether notes that are stored on this device can't be read at the moment. They are joined with the new ones once they can. */
  get hasUnreadNotes() {
    return this.visit !== null && pouchManager.isUnread(this.visit)
  }

  /** Runs one action at a time. */
  protected async work(act: (visit: MobileVisit) => Promise<unknown>) {
    const { visit } = this
    if (this.state !== 'ready' || !visit) return
    this.mark({ state: 'working', failure: null })
    try {
      // The tap may be what has brought the carer back from another window.
      await this.#caughtUp
      await act(visit)
    } finally {
      this.#go('working', 'ready')
    }
  }

  /**
   * The change shows at once. When the device can't store the save, the previous values come back and the carer is told: nothing
   * that will never be sent may look done.
   */
  protected async save<A extends object>(
    record: Model<A> & Savable,
    change: () => unknown,
    putBack: (values: Partial<A>) => unknown = (values) => record.set(values as PathValues<A>),
  ) {
    const before = record.toJSON()
    runInAction(change)
    const after = record.toJSON()
    const changed = (Object.keys(after) as (keyof A)[]).filter((name) => after[name] !== before[name])
    try {
      await this.factory.save(record)
      return true
    } catch (error) {
      putBack(Object.fromEntries(changed.map((name) => [name, before[name]])) as Partial<A>)
      const advice = t(isQuotaError(error) ? 'quota.error' : 'general.unexpected error mobile')
      this.mark({ failure: `${t('general.save failed')} ${advice}` })
      return false
    }
  }

  /** The button that appears after a change of state must not get the second tap of a double tap. */
  protected async outlastDoubleTap<T>(doing: Promise<T>): Promise<T> {
    return (await Promise.all([doing, delay(doubleTap)]))[0]
  }

  protected refuseTimes() {
    showError(t('general.invalid times'))
    trackErrorMsg('Visit actual end time must be later than visit actual start time')
  }

  /** Changes the state, unless there is another one by now. */
  #go(from: typeof this.state, to: typeof this.state) {
    if (this.state === from) this.mark({ state: to })
  }

  protected leave() {
    this.mark({ state: 'left' })
    void vl.router?.navigate('#', { trigger: true })
  }

  protected track(action: string) {
    track('nurseProcessVisit', action, { visit: this.id })
  }
}

/** Adds the special service. This isn't the carer's change, so it is only stored with the next one. */
function addSpecialService(visit: MobileVisit) {
  const id = getSpecialServiceId()
  if (id === null || visit.isTask() || visit.hasService(id)) return
  visit.set('services', [...(visit.get('services') ?? []), id], { doNotCache: true })
}
