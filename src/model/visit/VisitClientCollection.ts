import type { Instant } from '../../common/dates'
import type { ChangeOptions } from '../Model'
import type { Visit } from './Visit'
import { VisitList } from './VisitList'

interface VisitClientOptions extends ChangeOptions {
  clientId?: number
  startTime?: Instant
  endTime?: Instant
  includeServiceValues?: boolean
  /** Sorts by planned start only. Otherwise, visits that have begun are sorted by their actual start. */
  orderByPlanned?: boolean
  /** Only visits with this service. */
  serviceId?: number | null
  /** The latest visit first. */
  reverseSortDirection?: boolean
}

/** One client's stored visits in a time range, cancelled ones too. */
export class VisitClientCollection extends VisitList {
  declare options: VisitClientOptions

  override url() {
    const { clientId, startTime, endTime, serviceId, includeServiceValues } = this.options
    const service = serviceId ? `/forService/${serviceId}` : ''
    const range = `${clientId}/${Number(startTime)}/${Number(endTime)}`
    return `visits/range/${range}${service}?includeServiceValues=${includeServiceValues === true}`
  }

  override comparator(visit: Visit) {
    const { orderByPlanned, reverseSortDirection } = this.options
    const start = (!orderByPlanned && visit.get('actualStartTime')) || visit.getPlannedStartTime() || 0
    return reverseSortDirection ? -start : start
  }
}
