import { noState } from '../../common/constants'
import { isNotThere } from '../../common/errors'
import { isUnclear, request, RequestError } from '../../common/http'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlot } from '../../model/work/WorkSlot'
import { saveWorkingTime } from '../../ui/people'

type Query = Record<string, string>
type Planned = Partial<WorkSlotRecord>

const addressOf = (id: number | null, query: Query) =>
  `${new WorkSlot({ id }).url()}?${new URLSearchParams(query)}`

/** New working times whose answer was lost, by the mark of their dialog. */
const unanswered = new Map<string, Planned>()

/** Stores a working time, new or changed. After a lost answer, a retry with the same mark stores no second one. */
export async function storeWorkingTime(id: number | null, query: Query, json: Planned, mark: string) {
  const first = unanswered.get(mark)
  if (first && JSON.stringify(first) !== JSON.stringify(json)) await takeBack(first, mark)
  return saveWorkingTime((allowOverlap) => {
    const all = { ...query, allowOverlap: String(allowOverlap) }
    return id ? request(addressOf(id, all), { method: 'PUT', json }) : create(all, json, mark)
  })
}

async function create(query: Query, json: Planned, mark: string, over?: string) {
  try {
    const { data } = await request<number>(addressOf(null, query), {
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
    await deleteWorkingTime(await create({}, json, mark, noState), {})
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 412) throw error
  }
  unanswered.delete(mark)
}

/** Deletes a working time. It may already be gone, because an answer was lost or a colleague was quicker. */
export async function deleteWorkingTime(id: number | null, query: Query) {
  try {
    await request(addressOf(id, query), { method: 'DELETE' })
  } catch (error) {
    if (!isNotThere(error)) throw error
  }
}
