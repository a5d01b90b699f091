import { now } from '../../src/common/clock'
import type { ServiceElementUiType } from '../../src/model/service/ServiceRecord'
import type { StoredVisit } from './Visit'

type ElementTypes = Map<number | null, ServiceElementUiType>

const setStatus = (visit: StoredVisit, types: ElementTypes, value: string) => {
  visit.serviceValues = visit.serviceValues.map((one) =>
    types.get(one.serviceElementId) === 'STATUS' ? { ...one, value, timestamp: now() } : one,
  )
}

/** Marks the reports of a finished visit as being sent, if it has status values to show that. */
export function startReports(visit: StoredVisit, types: ElementTypes) {
  if (!visit.serviceValues.some((value) => types.get(value.serviceElementId) === 'STATUS')) return
  setStatus(visit, types, 'PROCESSING')
  visit.isReporting = true
}

/** Marks the reports of a visit as arrived. */
export function finishReports(visit: StoredVisit, types: ElementTypes) {
  setStatus(visit, types, 'OK')
  visit.isReporting = false
}
