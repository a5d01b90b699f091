import { ApiUrls } from './ApiUrls'
import { request } from './http'

const { BASE, NEXT_OCCURRENCE_V2, FIRST_AVAILABLE_V2 } = ApiUrls.FREQUENCY

export interface Occurrence {
  startDate: number
  endDate: number
}

/** Asks the back end for the occurrence that follows the one from start to end. */
export async function getNextInstanceStartAndEndForSeries(start: Date, end: Date, frequency: string) {
  const { data } = await request<Occurrence>(BASE + NEXT_OCCURRENCE_V2, {
    method: 'POST',
    json: { startDate: start.getTime(), endDate: end.getTime(), frequency },
  })
  return data
}

/** Asks the back end for the first occurrence on or after a date. @public */
export async function getFirstAvailableInstanceForSeries(date: Date, frequency: string) {
  const { data } = await request<Pick<Occurrence, 'startDate'>>(BASE + FIRST_AVAILABLE_V2, {
    method: 'POST',
    json: { startDate: date.getTime(), frequency },
  })
  return data
}
