import { isNotThere } from '../../common/errors'
import { request } from '../../common/http'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlot } from '../../model/work/WorkSlot'
import { saveWorkingTime, type NewWorkingTime } from '../../ui/people'

type Query = Record<string, string>

const addressOf = (id: number | null, query: Query) =>
  `${new WorkSlot({ id }).url()}?${new URLSearchParams(query)}`

/** Stores a working time, new or changed. */
export const storeWorkingTime = (
  id: number | null,
  query: Query,
  json: Partial<WorkSlotRecord>,
  added: NewWorkingTime,
) =>
  saveWorkingTime((allowOverlap) =>
    id
      ? request(addressOf(id, { ...query, allowOverlap: String(allowOverlap) }), { method: 'PUT', json })
      : added.store(json, allowOverlap),
  )

/** Deletes a working time. It may already be gone, because an answer was lost or a colleague was quicker. */
export async function deleteWorkingTime(id: number | null, query: Query) {
  try {
    await request(addressOf(id, query), { method: 'DELETE' })
  } catch (error) {
    if (!isNotThere(error)) throw error
  }
}
