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
import { showLateFailure } from '../../ui/toasts'
import { showInDay } from '../day'
import { getCreationFailure } from './creationFailure'
import type { PlannedTimes } from './plannedTimes'

interface Draft<Typed> {
  /** The address of the page, which includes the day. */
  address: string
  draftedAt: number
  typed?: Typed
  /** It was sent, but it isn't known whether it was stored. */
  isUnclear?: boolean
}

/**
 * Plans a visit or event directly on the back end, since only the back end knows who is free. What is typed stays on the device
 * until it is created or its page is left, so that neither a reload nor a phone that needs the memory loses it.
 */
export class Creation<Typed extends object> {
  isRunning = false
  /** Why it was not created, a line for each reason. */
  failure: string[] = []
  readonly #draftId = `newPlan_${vl.user.id}`
  /** The time of the draft lets the back end recognise what it has already stored, when only the answer was lost. */
  #draft: Draft<Typed> = { address: hashHistory.fragment, draftedAt: now() }
  /** Whether the carer is still on this page. Another new visit on the same day has the same address. */
  readonly #isHere = hashHistory.watch()

  constructor() {
    const kept = storage.read<Draft<Typed>>(this.#draftId)?.value
    if (kept?.address === this.#draft.address) this.#draft = kept
    if (this.#draft.isUnclear) this.failure = [t('general.perhaps stored')]
    makeAutoObservable(this)
  }

  /** Sent together with the plan. An organisation's own back end may refuse fields that it doesn't know. */
  get mark() {
    return isPropertyEnabled(EPropertyKnowsContract) ? { draftedAt: this.#draft.draftedAt } : {}
  }

  /** What had been typed before the page was loaded again. */
  get typed() {
    return this.#draft.typed
  }

  keep(typed: Typed) {
    this.#write({ typed })
  }

  #write(changes: Partial<Draft<Typed>>) {
    this.#draft = { ...this.#draft, ...changes }
    // An answer can come after the page has been left.
    if (this.#isHere()) storage.writeDraft(this.#draftId, this.#draft)
  }

  /** Called when the page closes. The draft stays if the page will open again, as after a new sign-in. */
  leave() {
    if (vl.user.id && hashHistory.fragment !== this.#draft.address) storage.remove(this.#draftId)
  }

  /** Removes the failure once the carer changes something. */
  clear() {
    this.failure = []
  }

  /** Sends only once, however often the button is pressed, then opens the day. */
  async run({ plannedStartTime, plannedEndTime }: PlannedTimes, send: () => Promise<Visit | null>) {
    if (this.isRunning) return
    if (plannedEndTime <= plannedStartTime) {
      this.failure = [t('visits.end should be later than start')]
      return
    }
    const { isUnclear: wasUnclear } = this.#draft
    this.isRunning = true
    this.failure = []
    this.#write({ isUnclear: true })
    try {
      const visit = await send()
      // An organisation's own back end may not return the visit. Then the day loads it.
      if (visit?.id) keepOnPhone(visit)
      // While the network was slow, the carer may have gone on to something else.
      if (!this.#isHere()) return
      storage.remove(this.#draftId)
      showInDay(visit?.id ?? null)
      await vl.router?.navigate('#', { trigger: true })
    } catch (error) {
      trackFault(error)
      this.#write({ isUnclear: wasUnclear || isUnclear(error) })
      const failure = getCreationFailure(error)
      if (this.#isHere()) runInAction(() => (this.failure = failure))
      else showLateFailure(failure)
    } finally {
      runInAction(() => (this.isRunning = false))
    }
  }
}

/** Shows the visit on the day at once, not only after the next poll. */
function keepOnPhone(visit: Visit) {
  const factory = new VisitFactory()
  factory.addNewVisit(visit)
  factory.destroy()
}
