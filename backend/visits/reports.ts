import { now } from '../../src/common/clock'
import type { ServiceElementUiType } from '../../src/model/service/ServiceRecord'
import type { StoredVisit } from './Visit'

type ElementTypes = Map<number | null, ServiceElementUiType>

const setStatus = (visit: StoredVisit, types: ElementTypes, value: string) => {
  visit.serviceValues = visit.serviceValues.map((one) =>
    types.get(one.serviceElementId) === 'STATUS' ? { ...one, value, timestamp: now() } : one,
  )
}

/** A visit that is done sends its reports; only status values that are there tell of it. */
export function startReports(visit: StoredVisit, types: ElementTypes) {
  if (!visit.serviceValues.some((value) => types.get(value.serviceElementId) === 'STATUS')) return
  setStatus(visit, types, 'PROCESSING')
  visit.isReporting = true
}

/** The reports of a visit that are on their way have arrived. */
export function finishReports(visit: StoredVisit, types: ElementTypes) {
  setStatus(visit, types, 'OK')
  visit.isReporting = false
}
