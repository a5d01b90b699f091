import { Model } from '../Model'
import type { ArchivedCareplanRecord } from './CareplanRecord'
import { CareplanRowCollection } from './CareplanRow'

/** A plan to print, identified by its own id (option `carePlanId`): a client's current plan or an archived one. */
export class CareplanPrint extends Model<ArchivedCareplanRecord> {
  override url() {
    return `api/v1/careplan/${encodeURIComponent(String(this.options.carePlanId))}`
  }

  /** Sorted by category. */
  getRows() {
    return new CareplanRowCollection(this.get('rows'))
  }
}
