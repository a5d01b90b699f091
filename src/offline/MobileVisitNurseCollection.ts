import type { VisitRecord } from '../model/visit/VisitRecord'
import { rangePath } from './carerRange'
import { CarerRangeCollection } from './CarerRangeCollection'
import { MobileVisit } from './MobileVisit'

/** One carer's visits in a time range, on the phone. */
export class MobileVisitNurseCollection extends CarerRangeCollection<MobileVisit> {
  protected make(values: Partial<VisitRecord>) {
    return new MobileVisit(values)
  }

  override url() {
    return `visits/rangeForNurse/${rangePath(this.range)}`
  }
}
