import type { ChangeOptions } from '../Model'
import type { Visit } from './Visit'
import { VisitList } from './VisitList'
import type { SeriesScope } from './VisitRecord'

export interface VisitCollectionOptions extends ChangeOptions {
  useVersion2?: boolean
  /** Refuses the whole list when one visit overlaps another. */
  checkAllFirst?: boolean
  allowOverlap?: boolean
  updateRecurrence?: SeriesScope
}

/** Visits that are saved in one request. */
export class VisitCollection extends VisitList {
  declare options: VisitCollectionOptions

  override url() {
    const { useVersion2, checkAllFirst, allowOverlap, updateRecurrence } = this.options
    const check = checkAllFirst ? 'checkAllFirst=true' : `allowOverlap=${!!allowOverlap}`
    const scope = updateRecurrence ? `&updateRecurrence=${updateRecurrence}` : ''
    return `${useVersion2 ? 'api/v2/' : ''}visits?${check}${scope}`
  }

  override comparator(visit: Visit) {
    return visit.getStartTime()
  }
}
