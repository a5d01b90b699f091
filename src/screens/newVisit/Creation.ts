import { makeAutoObservable, runInAction } from 'mobx'
import { now } from '../../common/clock'
import { trackFault } from '../../common/errorReports'
import { isUnclear } from '../../common/http'
import { hashHistory } from '../../common/navigation/HashHistory'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import { storage } from '../../common/storage'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import { VisitFactory } from '../../offline/VisitFactory'
import { showInDay } from '../day'
import { getCreationFailure } from './creationFailure'
import type { PlannedTimes } from './plannedTimes'

interface Draft<Typed> {
  /** That of its page, which names the day. */
  address: string
  draftedAt: number
  typed?: Typed
  /** It has gone out, and nobody knows whether it was stored. */
  isUnclear?: boolean
}

/**
 * Plans something straight on the back end: only there it is known who is free. What is typed waits on the device until it is
 * created or its page is left: a reload doesn't lose it, nor a phone that needs the memory.
 */
export class Creation<Typed extends object> {
  isRunning = false
  /** Why it was not created, a line for each reason. */
  failure: string[] = []
  private readonly draftId = `newPlan_${vl.user.id}`
  /** By its time the back end knows again what it has stored, though the answer was lost. */
  private draft: Draft<Typed> = { address: hashHistory.fragment, draftedAt: now() }

  constructor() {
    const kept = storage.read<Draft<Typed>>(this.draftId)?.value
    if (kept?.address === this.draft.address) this.draft = kept
    if (this.draft.isUnclear) this.failure = [t('general.perhaps stored')]
    makeAutoObservable<this, 'draft' | 'draftId' | 'isHere'>(this, {
      draft: false,
      draftId: false,
      isHere: false,
    })
  }

  /** What goes out beside the plan itself. A back end of one's own may refuse what it doesn't know. */
  get mark() {
    return isPropertyEnabled(EPropertyKnowsContract) ? { draftedAt: this.draft.draftedAt } : {}
  }

  /** What had been typed when the page went. */
  get typed() {
    return this.draft.typed
  }

  keep(typed: Typed) {
    this.write({ typed })
  }

  private write(changes: Partial<Draft<Typed>>) {
    this.draft = { ...this.draft, ...changes }
    // An answer can come when the page has been left.
    if (this.isHere) storage.writeDraft(this.draftId, this.draft)
  }

  private get isHere() {
    return hashHistory.fragment === this.draft.address
  }

  /** The page goes. After a session that has ended, or a new sign-in, it comes again. */
  leave() {
    if (vl.user.id && !this.isHere) storage.remove(this.draftId)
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
    const { isUnclear: wasUnclear } = this.draft
    this.isRunning = true
    this.failure = []
    this.write({ isUnclear: true })
    try {
      const visit = await send()
      storage.remove(this.draftId)
      // A back end of one's own may only say that it is stored: then the day asks for it.
      if (visit?.id) {
        keepOnPhone(visit)
        showInDay(visit.id)
      }
      await vl.router?.navigate('#', { trigger: true })
    } catch (error) {
      trackFault(error)
      this.write({ isUnclear: wasUnclear || isUnclear(error) })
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
