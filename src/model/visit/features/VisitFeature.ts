import { Model } from '../../Model'
import type { VisitFeatureRecord } from '../VisitRecord'

/** Extra documentation of a visit that an organisation switches on. */
export class VisitFeature<A extends VisitFeatureRecord = VisitFeatureRecord> extends Model<A> {
  protected override defaults(): Partial<A> {
    return { featureType: null } as Partial<A>
  }
}
