import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import type { NamedEntryRecord } from './ClientRecord'
import { Equipment } from './Equipment'

export class EquipmentCollection extends Collection<Equipment> {
  protected make(values: Partial<NamedEntryRecord>, options: ChangeOptions) {
    return new Equipment(values, options)
  }
}
