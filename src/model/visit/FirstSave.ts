import { compareStructural } from 'mobx'
import { isUnclear } from '../../common/http'
import { sameId } from '../../common/sameId'
import type { Visit } from './Visit'
import { VisitClientCollectionV2 } from './VisitClientCollectionV2'

/**
 * The first save of a client's new visit. When the answer is lost, nobody knows whether it has arrived: the next try looks first,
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
  const [clientId, startTime] = [sent.getClientId(), sent.getStartTime()!]
  if (clientId == null) return undefined
  const visits = new VisitClientCollectionV2([], { clientId, startTime, endTime: startTime + 1 })
  return (await visits.fetch()).find((visit) => isSamePlan(visit, sent))
}

const textOf = (visit: Visit) => (visit.getDescription() ?? '').trim()

const isSamePlan = (stored: Visit, sent: Visit) =>
  stored.getStartTime() === sent.getStartTime() &&
  stored.getEndTime() === sent.getEndTime() &&
  sameId(stored.getCarerId(), sent.getCarerId()) &&
  textOf(stored) === textOf(sent)
