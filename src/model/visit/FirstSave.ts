import { compareStructural } from 'mobx'
import { isUnclear } from '../../common/http'
import { sameId } from '../../common/sameId'
import { EVisitTypeVisit } from './constants'
import type { Visit } from './Visit'
import { VisitClientCollectionV2 } from './VisitClientCollectionV2'
import { VisitNurseCollection } from './VisitNurseCollection'

/**
 * The first save of a new visit or task. When the answer is lost, nobody knows whether it has arrived: the next try looks first,
 * so that nothing is planned twice.
 */
export class FirstSave {
  #lost: Visit | null = null

  /**
   * Stores the visit, unless an earlier try has. What was changed since is saved by `change`, which gets the visit as it is stored
   * and as it was sent; without it another one is planned.
   */
  async run<V extends Visit | null>(
    visit: Visit,
    store: () => Promise<V>,
    change: (stored: Visit, sent: Visit) => Promise<Visit | V> = store,
  ): Promise<Visit | V> {
    const sent = this.#lost
    const stored = sent && (await findStored(sent))
    if (stored) {
      const isSame = compareStructural(visit.toJSON(), sent.toJSON())
      const answer = isSame ? stored : await change(stored, sent)
      this.#lost = null
      return answer
    }
    this.#lost = visit.clone()
    try {
      const answer = await store()
      this.#lost = null
      return answer
    } catch (error) {
      if (!isUnclear(error)) this.#lost = null
      throw error
    }
  }
}

async function findStored(sent: Visit) {
  const [clientId, nurseId, startTime] = [sent.getClientId(), sent.getCarerId(), sent.getStartTime()!]
  const range = { startTime, endTime: startTime + 1 }
  // Of a new client's visit that is nobody's yet there is nothing to look for: the back end knows it by `draftedAt`.
  if (clientId == null && nurseId == null) return undefined
  const visits =
    clientId == null
      ? new VisitNurseCollection([], { nurseId: nurseId!, ...range })
      : new VisitClientCollectionV2([], { clientId, ...range })
  return (await visits.fetch()).find((visit) => isSamePlan(visit, sent))
}

const kindOf = (visit: Visit) =>
  `${visit.get('taskType.type') ?? EVisitTypeVisit} ${visit.get('taskType.taskName') ?? ''}`.trim()
const textOf = (visit: Visit) => (visit.getDescription() ?? '').trim()

/** A client who was new had no id yet. */
const isSamePlan = (stored: Visit, sent: Visit) =>
  stored.getStartTime() === sent.getStartTime() &&
  stored.getEndTime() === sent.getEndTime() &&
  sameId(stored.getCarerId(), sent.getCarerId()) &&
  (sent.getClientId() == null || sameId(stored.getClientId(), sent.getClientId())) &&
  kindOf(stored) === kindOf(sent) &&
  textOf(stored) === textOf(sent)
