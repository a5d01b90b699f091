import { Model } from '../Model'
import type { ArchivedCareplanRecord } from './CareplanRecord'
import { CareplanRowCollection } from './CareplanRow'

/** A plan to be printed: a client's present one or an archived one, by its own id (option `carePlanId`). */
export class CareplanPrint extends Model<ArchivedCareplanRecord> {
  override url() {
    return `api/v1/careplan/${encodeURIComponent(String(this.options.carePlanId))}`
  }

  /** By category. */
  getRows() {
    return new CareplanRowCollection(this.get('rows'))
  }
}
