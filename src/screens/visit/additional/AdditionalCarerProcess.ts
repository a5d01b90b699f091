import { makeObservable, observableRef, runInAction } from 'mobx'
import { backendRoot } from '../../../common/backendRoot'
import { TIME_DAY } from '../../../common/constants'
import { storage } from '../../../common/storage'
import type { TextKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { EVisitStatusOk, EVisitStatusRestarted, EVisitStatusStarted } from '../../../model/visit/constants'
import type { AdditionalNurseActivityRecord, VisitStatus } from '../../../model/visit/VisitRecord'
import type { MobileVisit } from '../../../offline/MobileVisit'
import { pouchManager } from '../../../offline/theCache'
import { trackPage } from '../../../platform/analytics'
import { OpenVisit } from '../OpenVisit'
import {
  canPause,
  getEndTimes,
  getStartTimes,
  withCount,
  type Count,
  type ReportedTimes,
} from '../reportedTimes'
import { isEditingAllowed } from '../visitRules'

/** Long enough for a visit that was forgotten open. */
const longestWork = 14 * TIME_DAY

/**
 * An additional carer's own part in a visit: its start and end. The visit itself belongs to the main carer and stays as it is, so
 * the count of a part that can be paused is stored separately on the device.
 */
export class AdditionalCarerProcess extends OpenVisit {
  readonly #countKey: string
  private count: Count = {}

  constructor(id: number) {
    super(id)
    this.#countKey = `visitPart_${backendRoot()}_${id}_${vl.user.id}`
    makeObservable<this, 'count'>(this, { count: observableRef })
    this.#readCount()
  }

  override open() {
    const close = super.open()
    if (vl.phoneApp) trackPage('Nurse day')
    return close
  }

  get activity() {
    return this.visit?.getActivityOf(vl.user.id)
  }

  get processText(): TextKey | null {
    const { visit, activity } = this
    if (!visit || !activity || !isEditingAllowed(visit)) return null
    // A carer who was there reports the end, even if the main carer has cancelled the visit meanwhile.
    if (activity.isStarted()) return 'functions.end and save'
    if (visit.isCancelled()) return null
    return activity.isComplete() ? 'visits.edit visit' : 'visits.start visit'
  }

  get times(): ReportedTimes {
    const { activity, count } = this
    const times = {
      actualStartTime: activity?.get('startTime') ?? null,
      actualEndTime: activity?.get('endTime') ?? null,
      ...count,
    }
    return activity?.isStarted() ? withCount(times) : times
  }

  /** The times go to the back end with the next start or end. */
  setTimes(changes: Partial<ReportedTimes>) {
    const times = { ...this.times, ...changes }
    this.#setActivity({ startTime: times.actualStartTime, endTime: times.actualEndTime })
    this.#setCount(times)
  }

  protected async process(visit: MobileVisit) {
    const activity = this.activity!
    if (activity.isStarted()) {
      await this.#end()
      return
    }
    this.track('start')
    const isComplete = activity.isComplete()
    const times = getStartTimes(this.times, this.planOfToday(visit).plannedStartTime, isComplete)
    await this.outlastDoubleTap(this.#save(isComplete ? EVisitStatusRestarted : EVisitStatusStarted, times))
  }

  async #end() {
    this.track('complete')
    const times = getEndTimes(this.times)
    if (!times) {
      this.refuseTimes()
      return
    }
    if (!(await this.#save(EVisitStatusOk, times))) return
    // From now on the reported end says how long it was.
    storage.remove(this.#countKey)
    if (this.isOpen) this.leave()
  }

  async #save(status: VisitStatus, times: ReportedTimes) {
    const { count } = this
    const change = () => {
      this.#setActivity({ status, startTime: times.actualStartTime, endTime: times.actualEndTime })
      this.#setCount(times)
    }
    const isSaved = await this.save(this.activity!, change, (values) => this.#setActivity(values))
    if (!isSaved) this.#setCount(count)
    // Writes the phone's copy of the visit, from which the app knows of this after a restart.
    else await pouchManager.flush().catch(() => undefined)
    return isSaved
  }

  #setActivity(values: Partial<AdditionalNurseActivityRecord>) {
    runInAction(() => {
      this.activity?.set(values)
      this.visit?.setAdditionalNurseActivities(this.visit.getAdditionalNurseActivities())
    })
  }

  #setCount({ duration, resumedAt }: Count) {
    if (!canPause()) return
    const count = { duration, resumedAt }
    runInAction(() => (this.count = count))
    storage.write({
      id: this.#countKey,
      value: count,
      // Phones are shared: another carer may sign in before this one has finished.
      resetOnLogout: false,
      resetOnUserChange: false,
      maxAge: longestWork,
    })
  }

  #readCount() {
    const count = storage.read<Count>(this.#countKey)?.value ?? {}
    runInAction(() => (this.count = count))
  }

  protected override async catchUp() {
    await super.catchUp()
    this.#readCount()
  }

  protected override async refresh() {
    await super.refresh()
    if (this.visit?.hasNurse(vl.user.id)) this.goTo('visit')
  }
}
