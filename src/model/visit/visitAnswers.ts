import { RequestError } from '../../common/http'
import { VisitCollection } from './VisitCollection'
import type { StayingValues, VisitRecord } from './VisitRecord'

/** A list in the order of the answer, whatever the visits' times. */
function inAnswersOrder(visits: VisitRecord[]) {
  const list = new VisitCollection()
  list.add(visits, { at: 0 })
  return list
}

/** The answer to a change of a repeating visit that doesn't say yet how far it reaches (status 409). */
interface SeriesAnswer {
  /** Visits that were changed one by one earlier. */
  modifiedVisits?: VisitRecord[]
  /** Others with a carer that the series would no longer have. */
  allocatedVisits?: VisitRecord[]
  /** The repetition itself has changed: that can't be done for one visit. */
  hasCriticalChanges?: boolean
  stayingValues?: StayingValues
}

const seriesAnswer = (error: RequestError) => (error.responseJSON ?? {}) as SeriesAnswer

/** The visits that keep what was changed there earlier when all following ones are saved, and take the rest. */
export const parseVisitsForSave = (error: RequestError) =>
  inAnswersOrder(seriesAnswer(error).modifiedVisits ?? [])

/** The visits with a carer that fall away when all following ones are saved. */
export const parseVisitsDropped = (error: RequestError) =>
  inAnswersOrder(seriesAnswer(error).allocatedVisits ?? [])

/** What later visits keep when all following ones are saved, each with the day from which on they do. */
export const parseStayingValues = (error: RequestError) =>
  Object.entries(seriesAnswer(error).stayingValues ?? {}) as [keyof StayingValues, number][]

/** The visits that a delete of all following ones would take, the allocated ones last. */
export function parseVisitsForDelete(error: RequestError) {
  const { modifiedVisits = [], allocatedVisits = [] } = seriesAnswer(error)
  return inAnswersOrder([...modifiedVisits, ...allocatedVisits])
}

export const isOnlyForAllFollowing = (error: RequestError) => !!seriesAnswer(error).hasCriticalChanges

const parseTexts = (texts: unknown[]) => texts.map((text) => JSON.parse(String(text)) as VisitRecord)

/** The visits that a saved absence would release from their carer (error 2002), by their start. */
export const parseVisitsForRelease = (error: RequestError) =>
  new VisitCollection(parseTexts(error.responseJSON!.data as unknown[]))

/** Somebody else has taken the visit, begun it or changed it. */
const overtakings = [2007, 2008, 2030]

/** The visits as they are stored by now, when a change was refused because somebody else was sooner; else none. */
export function parseStoredVisits(error: unknown, codes = overtakings) {
  const { errors, data } = (error instanceof RequestError && error.responseJSON) || {}
  return codes.some((code) => errors?.[code]) && Array.isArray(data) ? parseTexts(data) : []
}
