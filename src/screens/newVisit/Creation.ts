import { makeAutoObservable, runInAction } from 'mobx'
import { now } from '../../common/clock'
import { trackFault } from '../../common/errorReports'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import { VisitFactory } from '../../offline/VisitFactory'
import { showInDay } from '../day'
import { getCreationFailure } from './creationFailure'
import type { PlannedTimes } from './plannedTimes'

/** Plans something straight on the back end: only there it is known who is free. Nothing waits on the phone. */
export class Creation {
  isRunning = false
  /** Why it was not created, a line for each reason. */
  failure: string[] = []
  readonly draftedAt = now()

  constructor() {
    makeAutoObservable(this, { draftedAt: false })
  }

  /** The carer puts it right. */
  clear() {
    this.failure = []
  }

  /** Sends once however often the button is pressed, then goes to the day. */
  async run({ plannedStartTime, plannedEndTime }: PlannedTimes, send: () => Promise<Visit | null>) {
    if (this.isRunning) return
    if (plannedEndTime <= plannedStartTime) {
      this.failure = [t('visits.end should be later than start')]
      return
    }
    this.isRunning = true
    this.failure = []
    try {
      const visit = await send()
      if (visit) {
        keepOnPhone(visit)
        showInDay(visit.id)
      }
      await vl.router?.navigate('#', { trigger: true })
    } catch (error) {
      trackFault(error)
      runInAction(() => (this.failure = getCreationFailure(error)))
    } finally {
      runInAction(() => (this.isRunning = false))
    }
  }
}

/** It stands in the day at once, not only after the next poll. */
function keepOnPhone(visit: Visit) {
  const factory = new VisitFactory()
  factory.addNewVisit(visit)
  factory.destroy()
}
