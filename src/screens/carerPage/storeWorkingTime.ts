import { isNotThere } from '../../common/errors'
import { request } from '../../common/http'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlot } from '../../model/work/WorkSlot'
import { addWorkingTime, saveWorkingTime } from '../../ui/people'

type Query = Record<string, string>

const addressOf = (id: number | null, query: Query) =>
  `${new WorkSlot({ id }).url()}?${new URLSearchParams(query)}`

/** Stores a working time, new or changed. After a lost answer, a retry with the same mark stores no second one. */
export const storeWorkingTime = (
  id: number | null,
  query: Query,
  json: Partial<WorkSlotRecord>,
  mark: string,
) =>
  saveWorkingTime((allowOverlap) =>
    id
      ? request(addressOf(id, { ...query, allowOverlap: String(allowOverlap) }), { method: 'PUT', json })
      : addWorkingTime(json, mark, allowOverlap),
  )

/** Deletes a working time. It may already be gone, because an answer was lost or a colleague was quicker. */
export async function deleteWorkingTime(id: number | null, query: Query) {
  try {
    await request(addressOf(id, query), { method: 'DELETE' })
  } catch (error) {
    if (!isNotThere(error)) throw error
  }
}
