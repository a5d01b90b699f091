import { ApiUrls } from '../../common/ApiUrls'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { ArchivedCareplanRecord } from './CareplanRecord'

/** A client's care plan as it was when it was reviewed. */
export class CareplanHistoryRow extends Model<ArchivedCareplanRecord> {
  getReviewDate() {
    return this.get('reviewDate')
  }
}

/** The reviewed plans of one client, newest first. */
export class CareplanHistoryRowCollection extends Collection<CareplanHistoryRow> {
  declare options: { clientId?: number }

  protected make(values: Partial<ArchivedCareplanRecord>) {
    return new CareplanHistoryRow(values)
  }

  override url() {
    return `${ApiUrls.API_V1_CARE_PLAN_REPORT_HISTORY}/${this.options.clientId}`
  }

  override parse(answer: ArchivedCareplanRecord[] | { archivedCarePlans: ArchivedCareplanRecord[] | null }) {
    return 'archivedCarePlans' in answer ? (answer.archivedCarePlans ?? []) : answer
  }

  override comparator(plan: CareplanHistoryRow) {
    return -(plan.getReviewDate() ?? 0)
  }
}
