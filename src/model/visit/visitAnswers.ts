import type { RequestError } from '../../common/http'
import { VisitCollection } from './VisitCollection'
import type { VisitRecord } from './VisitRecord'

/** A list in the order of the answer, whatever the visits' times. */
function inAnswersOrder(visits: VisitRecord[]) {
  const list = new VisitCollection()
  list.add(visits, { at: 0 })
  return list
}

/** The answer to a change of a repeating visit that doesn't say yet how far it reaches (status 409). */
interface SeriesAnswer {
  modifiedVisits: VisitRecord[]
  allocatedVisits: VisitRecord[]
}

const seriesAnswer = (error: RequestError) => error.responseJSON as unknown as SeriesAnswer

/** The visits of the series that a save of all following ones would modify. */
export const parseVisitsForSave = (error: RequestError) => inAnswersOrder(seriesAnswer(error).modifiedVisits)

/** The visits that a delete of all following ones would take, the allocated ones last. */
export function parseVisitsForDelete(error: RequestError) {
  const { modifiedVisits, allocatedVisits } = seriesAnswer(error)
  return inAnswersOrder([...modifiedVisits, ...allocatedVisits])
}

/** The visits that a saved absence would release from their carer (error 2002), by their start. */
export function parseVisitsForRelease(error: RequestError) {
  const texts = error.responseJSON!.data as string[]
  return new VisitCollection(texts.map((text) => JSON.parse(text) as VisitRecord))
}
