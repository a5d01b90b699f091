import { compareStructural } from 'mobx'
import { noState } from '../../common/constants'
import { isUnclear, request, RequestError } from '../../common/http'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import { makeMark } from '../../common/session'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlot } from '../../model/work/WorkSlot'

interface Attempt {
  json: Partial<WorkSlotRecord>
  once: string
}

/** The new working time of one editor. Each editor needs its own. */
export class NewWorkingTime {
  /** The last attempt whose answer was lost. */
  #lost: Attempt | null = null

  /**
   * Stores the working time and returns its id. If the answer to the attempt before was lost, the same working time isn't stored
   * again, and a corrected one takes its place.
   */
  async store(json: Attempt['json'], allowOverlap: boolean) {
    if (this.#lost && compareStructural(this.#lost.json, json)) return this.#send(this.#lost, allowOverlap)
    // Another back end would store the first one again.
    if (this.#lost && isPropertyEnabled(EPropertyKnowsContract)) await this.#takeBack(this.#lost)
    return this.#send({ json, once: makeMark() }, allowOverlap)
  }

  async #send(attempt: Attempt, allowOverlap: boolean, over?: string) {
    const address = `${new WorkSlot().url()}?allowOverlap=${allowOverlap}`
    try {
      return (await request<number>(address, { method: 'POST', isNew: true, ...attempt, over })).data
    } catch (error) {
      if (isUnclear(error)) this.#lost = attempt
      throw error
    }
  }

  /** Deletes a working time that the user has corrected since, if it has arrived. */
  async #takeBack(attempt: Attempt) {
    try {
      await new WorkSlot({ id: await this.#send(attempt, true, noState) }).destroy()
    } catch (error) {
      if (!(error instanceof RequestError) || error.status !== 412) throw error
    }
    this.#lost = null
  }
}
