import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import { AdditionalNurseActivity } from './AdditionalNurseActivity'
import type { AdditionalNurseActivityRecord } from './VisitRecord'

export class AdditionalNurseActivityCollection extends Collection<AdditionalNurseActivity> {
  protected make(values: Partial<AdditionalNurseActivityRecord>, options: ChangeOptions) {
    return new AdditionalNurseActivity(values, options)
  }
}
