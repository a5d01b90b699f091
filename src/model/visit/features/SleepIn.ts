import { EVisitFeatureSleepIn } from '../constants'
import type { SleepInRecord } from '../VisitRecord'
import { VisitFeature } from './VisitFeature'

/** Whether the carer slept at the client's, and how many hours of the night they were awake. */
export class SleepIn extends VisitFeature<SleepInRecord> {
  protected override defaults(): SleepInRecord {
    return { featureType: EVisitFeatureSleepIn, checked: null, wakingHours: null }
  }
}
