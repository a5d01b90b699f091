import { ApiUrls } from '../../common/ApiUrls'
import { Collection } from '../Collection'
import { Model, type ChangeOptions } from '../Model'
import type { ArchivedCareplanRecord } from './CareplanRecord'

/** A client's care plan as it was when it was reviewed. */
export class CareplanHistoryRow extends Model<ArchivedCareplanRecord> {
  getReviewDate() {
    return this.get('reviewDate')
  }
}

/** The reviewed plans of the client given by the option `clientId`, newest first. */
export class CareplanHistoryRowCollection extends Collection<CareplanHistoryRow> {
  declare private clientId: number

  protected override setUp({ clientId }: ChangeOptions) {
    this.clientId = clientId as number
  }

  protected make(values: Partial<ArchivedCareplanRecord>) {
    return new CareplanHistoryRow(values)
  }

  override url() {
    return `${ApiUrls.API_V1_CARE_PLAN_REPORT_HISTORY}/${this.clientId}`
  }

  override parse(answer: ArchivedCareplanRecord[] | { archivedCarePlans: ArchivedCareplanRecord[] | null }) {
    return 'archivedCarePlans' in answer ? (answer.archivedCarePlans ?? []) : answer
  }

  override comparator(plan: CareplanHistoryRow) {
    return -(plan.getReviewDate() ?? 0)
  }
}
