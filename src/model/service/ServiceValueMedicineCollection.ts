import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import type { ServiceValueMedicineRecord } from './ServiceRecord'
import { ServiceValueMedicine } from './ServiceValueMedicine'

export class ServiceValueMedicineCollection extends Collection<ServiceValueMedicine> {
  protected make(values: Partial<ServiceValueMedicineRecord>, options: ChangeOptions) {
    return new ServiceValueMedicine(values, options)
  }

  override comparator(entry: ServiceValueMedicine) {
    return entry.get('type') || entry.get('name')
  }
}
