import { noState } from '../../common/constants'
import { isUnclear, request, RequestError } from '../../common/http'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlot } from '../../model/work/WorkSlot'

type Planned = Partial<WorkSlotRecord>

/** New working times whose answer was lost, by the mark of their editor. */
const unanswered = new Map<string, Planned>()

/**
 * Stores a new working time and returns its id. If the answer to an earlier try with the same mark was lost, the same working time
 * isn't stored again, and a corrected one takes its place.
 */
export async function addWorkingTime(json: Planned, mark: string, allowOverlap: boolean) {
  const first = unanswered.get(mark)
  if (first && JSON.stringify(first) !== JSON.stringify(json)) await takeBack(first, mark)
  return send(json, mark, allowOverlap)
}

async function send(json: Planned, mark: string, allowOverlap: boolean, over?: string) {
  try {
    const { data } = await request<number>(`${new WorkSlot().url()}?allowOverlap=${allowOverlap}`, {
      method: 'POST',
      json,
      isNew: true,
      once: `${mark} ${JSON.stringify(json)}`,
      over,
    })
    return data
  } catch (error) {
    if (isUnclear(error)) unanswered.set(mark, json)
    throw error
  }
}

/** Deletes a new working time that the user has corrected since, if it has arrived. */
async function takeBack(json: Planned, mark: string) {
  try {
    await new WorkSlot({ id: await send(json, mark, true, noState) }).destroy()
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 412) throw error
  }
  unanswered.delete(mark)
}
