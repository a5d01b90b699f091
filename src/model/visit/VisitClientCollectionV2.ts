import { ApiUrls } from '../../common/ApiUrls'
import type { Instant } from '../../common/dates'
import type { ChangeOptions } from '../Model'
import type { Visit } from './Visit'
import { VisitList } from './VisitList'

interface VisitClientOptions extends ChangeOptions {
  clientId?: number
  startTime?: Instant
  endTime?: Instant
  includeServiceValues?: boolean
}

/** One client's visits in a time range. */
export class VisitClientCollectionV2 extends VisitList {
  declare options: VisitClientOptions

  override url() {
    const { clientId, startTime, endTime, includeServiceValues } = this.options
    const parts = [clientId, startTime, endTime].filter((part) => part != null).map(Number)
    return `${[ApiUrls.API_V2_VISITS_FOR_CLIENT, ...parts].join('/')}?includeServiceValues=${includeServiceValues === true}`
  }

  override comparator(visit: Visit) {
    return visit.getActualStartTime() || visit.getStartTime()
  }
}
