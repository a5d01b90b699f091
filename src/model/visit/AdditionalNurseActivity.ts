import { Model } from '../Model'
import { EVisitStatusCancelled, EVisitStatusNotStarted, EVisitStatusOk, isStartedStatus } from './constants'
import { activityDefaults } from './visitDefaults'
import type { AdditionalNurseActivityRecord } from './VisitRecord'

/** An additional carer's own status and times of a visit. */
export class AdditionalNurseActivity extends Model<AdditionalNurseActivityRecord> {
  protected override defaults() {
    return activityDefaults()
  }

  protected override urlRoot() {
    return 'api/v1/additionalNurseActivity'
  }

  isComplete() {
    return this.get('status') === EVisitStatusOk
  }

  isStarted() {
    return isStartedStatus(this.get('status'))
  }

  isCancelled() {
    return this.get('status') === EVisitStatusCancelled
  }

  isNotStarted() {
    return this.get('status') === EVisitStatusNotStarted
  }
}
