import { Collection } from '../Collection'
import { Model } from '../Model'
import type { AddressRecord } from './AddressRecord'

export class Address extends Model<AddressRecord> {}

export class AddressCollection extends Collection<Address> {
  protected make(values: Partial<AddressRecord>) {
    return new Address(values)
  }
}
