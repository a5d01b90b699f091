import { RequestError } from '../../common/http'
import { VisitCollection } from './VisitCollection'
import type { StayingValues, VisitRecord } from './VisitRecord'

/** A list in the order of the answer, whatever the visits' times. */
function inAnswersOrder(visits: VisitRecord[]) {
  const list = new VisitCollection()
  list.add(visits, { at: 0 })
  return list
}

/** The answer to a change of a repeating visit that doesn't specify its scope (status 409). */
interface SeriesAnswer {
  /** Visits that were changed individually before. */
  modifiedVisits?: VisitRecord[]
  /** Other visits with a carer that would no longer be part of the series. */
  allocatedVisits?: VisitRecord[]
  /** The repetition itself has changed, which isn't possible for one visit only. */
  hasCriticalChanges?: boolean
  stayingValues?: StayingValues
}

const seriesAnswer = (error: RequestError) => (error.responseJSON ?? {}) as SeriesAnswer

/** The visits that keep their earlier individual changes, and take over the rest, when all following ones are saved. */
export const parseVisitsForSave = (error: RequestError) =>
  inAnswersOrder(seriesAnswer(error).modifiedVisits ?? [])

/** The visits with a carer that are dropped when all following ones are saved. */
export const parseVisitsDropped = (error: RequestError) =>
  inAnswersOrder(seriesAnswer(error).allocatedVisits ?? [])

/** The values that later visits keep when all following ones are saved, each with the day from which they keep it. */
export const parseStayingValues = (error: RequestError) =>
  Object.entries(seriesAnswer(error).stayingValues ?? {}) as [keyof StayingValues, number][]

/** The visits that would be deleted with all following ones, allocated ones last. */
export function parseVisitsForDelete(error: RequestError) {
  const { modifiedVisits, allocatedVisits } = seriesAnswer(error)
  return inAnswersOrder([...(modifiedVisits ?? []), ...(allocatedVisits ?? [])])
}

export const isOnlyForAllFollowing = (error: RequestError) => !!seriesAnswer(error).hasCriticalChanges

const parseTexts = (texts: unknown[]) => texts.map((text) => JSON.parse(String(text)) as VisitRecord)

/** The visits that an absence would release from their carer if it were saved (error 2002), sorted by start. */
export const parseVisitsForRelease = (error: RequestError) =>
  new VisitCollection(parseTexts(error.responseJSON!.data as unknown[]))

/** Somebody else has taken, begun or changed the visit. */
const overtakings = [2007, 2008, 2030]

/** The visits as they are stored now, if a change was refused because somebody else was faster. Otherwise none. */
export function parseStoredVisits(error: unknown, codes = overtakings) {
  const { errors, data } = (error instanceof RequestError && error.responseJSON) || {}
  return codes.some((code) => errors?.[code]) && Array.isArray(data) ? parseTexts(data) : []
}
