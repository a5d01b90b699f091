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

/** The second tap of a double tap must not start the visit that the first has opened, nor end what it has started. */
const doubleTap = 500

/** A visit that one of its carers has opened: it is read, kept in step with other tabs, changed and saved. */
export abstract class OpenVisit {
  /** "working": while something is being done that ends with a save. "left": another screen is on its way. */
  state: 'loading' | 'ready' | 'working' | 'left' = 'loading'
  visit: MobileVisit | null = null
  /** Nobody's for a carer task. */
  client: Client | null = null
  /** The visit is documented all the same. */
  isClientMissing = false
  /** Why the last save could not be kept. */
  failure: string | null = null
  protected isOpen = false
  protected readonly factory = new VisitFactory()
  #caughtUp: Promise<void> = Promise.resolve()
  /** As it was when the visit was opened. */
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

  /** The word on the big button, which does the next thing; null when there is nothing that this carer can do. */
  abstract get processText(): TextKey | null

  /** What the big button does. */
  protected abstract process(visit: MobileVisit): Promise<unknown>

  private mark(values: Partial<Pick<this, 'state' | 'visit' | 'client' | 'isClientMissing' | 'failure'>>) {
    runInAction(() => Object.assign(this, values))
  }

  /** The answer ends it, when the screen goes. */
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
    // What was recorded must not wait for the client: the phone may not have it, and no network.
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

  /** What the phone holds is drawn first. */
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

  /** The office has changed the carer's place on the visit, which has another screen for that. */
  protected goTo(screen: 'visit' | 'visit/additionalcarer') {
    if (!this.isOpen) return
    this.mark({ state: 'left' })
    void vl.router?.navigate(`#${screen}/${this.id}`, { trigger: true, replace: true })
  }

  /**
   * The plan by which a carer begins now. The office may have moved the visit to another day while it was open at the
   * client's door: there it would stand as done, at a time that is still to come, and nobody would go.
   */
  protected planOfToday(visit: MobileVisit): Plan {
    const [opened, present] = [this.#plan, planOf(visit)]
    const isToday = ({ plannedStartTime: start }: Plan) => start !== null && compareDays(start, now())
    const isBegun = visit.isStarted() || visit.isComplete()
    return !isBegun && opened && isToday(opened) && !isToday(present) ? opened : present
  }

  /** Leaves everything as it stands; what was typed is on the device. */
  closeVisit() {
    this.track('close')
    this.leave()
  }

  async processVisit() {
    if (this.processText) await this.work((visit) => this.process(visit))
  }

  /** Notes that this device has stored can't be read now; they are joined with the new ones once they can. */
  get hasUnreadNotes() {
    return this.visit !== null && pouchManager.isUnread(this.visit)
  }

  /** Does one thing at a time. */
  protected async work(act: (visit: MobileVisit) => Promise<unknown>) {
    const { visit } = this
    if (this.state !== 'ready' || !visit) return
    this.mark({ state: 'working', failure: null })
    try {
      // The press may be what has brought the carer back from another window.
      await this.#caughtUp
      await act(visit)
    } finally {
      this.#go('working', 'ready')
    }
  }

  /**
   * The change shows at once. When the device can't keep the save, what was there comes back, and the carer is told:
   * nothing may look done that will never be sent.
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

  /** What comes under the finger after a change of state must not take the second tap. */
  protected async outlastDoubleTap<T>(doing: Promise<T>): Promise<T> {
    return (await Promise.all([doing, delay(doubleTap)]))[0]
  }

  protected refuseTimes() {
    showError(t('general.invalid times'))
    trackErrorMsg('Visit actual end time must be later than visit actual start time')
  }

  /** Another state may have come meanwhile. */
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

/** It isn't the carer's change: it is kept with the next one. */
function addSpecialService(visit: MobileVisit) {
  const id = getSpecialServiceId()
  if (id === null || visit.isTask() || visit.hasService(id)) return
  visit.set('services', [...(visit.get('services') ?? []), id], { doNotCache: true })
}
