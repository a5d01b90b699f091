import { request } from '../../common/http'

interface FeedRange {
  clientId: number
  startTime: Date
  endTime: Date
  /** Entries per page. */
  limit: number
}

export interface FeedPages {
  visit: number
  messages: number
}

/** The pages of a client's visits and messages on which to find a visit and the messages from the same time. Null if unknown. */
export async function findFeedPages(visitId: string, { clientId, startTime, endTime, limit }: FeedRange) {
  const range = `${Number(startTime)}/${Number(endTime)}`
  const address = `combined/pageFor/${clientId}/${encodeURIComponent(visitId)}/${range}`
  try {
    const { data } = await request<FeedPages>(`${address}?sort=plannedStartTime&limit=${limit}`)
    return data
  } catch {
    return null
  }
}
