import { Collection } from '../../Collection'
import type { ChangeOptions } from '../../Model'
import { EVisitFeatureSleepIn } from '../constants'
import type { SleepInRecord } from '../VisitRecord'
import { SleepIn } from './SleepIn'
import { VisitFeature } from './VisitFeature'

export class VisitFeatureCollection extends Collection<VisitFeature<any>> {
  protected make(values: Partial<SleepInRecord>, options: ChangeOptions): VisitFeature<any> {
    return values.featureType === EVisitFeatureSleepIn
      ? new SleepIn(values, options)
      : new VisitFeature(values, options)
  }
}
