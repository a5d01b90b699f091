import { Model } from '../Model'
import { getMark } from './medicineMark'
import type { ServiceValueMedicineRecord } from './ServiceRecord'

/** A medicine given, or decided not to be given, in one dose slot of a visit. */
export class ServiceValueMedicine extends Model<ServiceValueMedicineRecord> {
  protected override defaults(): ServiceValueMedicineRecord {
    return {
      medicineId: null,
      name: '',
      strength: null,
      timestamp: null,
      administered: null,
      medicineAdministrationErrorCodeId: null,
      notes: '',
      type: null,
    }
  }

  getMark() {
    return getMark(this.attributes)
  }
}
