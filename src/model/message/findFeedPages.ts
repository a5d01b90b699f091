import { request } from '../../common/http'

interface FeedRange {
  clientId: number
  startTime: Date
  endTime: Date
  /** Entries of a page. */
  limit: number
}

export interface FeedPages {
  visit: number
  messages: number
}

/** On which pages of a client's visits and messages a visit and the messages of its time stand; null when it is unknown. */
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
