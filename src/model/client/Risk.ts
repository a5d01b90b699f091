import { Collection } from '../Collection'
import { Model } from '../Model'
import type { RiskRecord } from './ClientRecord'

/** A risk reported by the patient-record system. */
export class Risk extends Model<RiskRecord> {
  getLevel() {
    return this.get('level')
  }

  getValue() {
    return this.get('value')
  }
}

export class RiskCollection extends Collection<Risk> {
  protected make(values: Partial<RiskRecord>) {
    return new Risk(values)
  }
}
