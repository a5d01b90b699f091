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

/** Attempts whose answer was lost, by the mark of their editor. */
const unanswered = new Map<string, Attempt>()

/**
 * Stores a new working time and returns its id. If the answer to an attempt with the same mark was lost, the same working time
 * isn't stored again, and a corrected one takes its place.
 */
export async function addWorkingTime(json: Attempt['json'], mark: string, allowOverlap: boolean) {
  const lost = unanswered.get(mark)
  if (lost && compareStructural(lost.json, json)) return send(lost, mark, allowOverlap)
  // Another back end would store the first one again.
  if (lost && isPropertyEnabled(EPropertyKnowsContract)) await takeBack(lost, mark)
  return send({ json, once: makeMark() }, mark, allowOverlap)
}

async function send(attempt: Attempt, mark: string, allowOverlap: boolean, over?: string) {
  const address = `${new WorkSlot().url()}?allowOverlap=${allowOverlap}`
  try {
    return (await request<number>(address, { method: 'POST', isNew: true, ...attempt, over })).data
  } catch (error) {
    if (isUnclear(error)) unanswered.set(mark, attempt)
    throw error
  }
}

/** Deletes a new working time that the user has corrected since, if it has arrived. */
async function takeBack(attempt: Attempt, mark: string) {
  try {
    await new WorkSlot({ id: await send(attempt, mark, true, noState) }).destroy()
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 412) throw error
  }
  unanswered.delete(mark)
}
