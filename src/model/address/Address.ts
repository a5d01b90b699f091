import { Collection } from '../Collection'
import { Model } from '../Model'
import type { AddressRecord } from './AddressRecord'

type Values = { [Field in keyof AddressRecord]: AddressRecord[Field] | null }

/** An address whose fields may still be empty. */
export class Address extends Model<Values> {
  protected override defaults(): Values {
    return {
      id: null,
      addressRoad: null,
      address2: null,
      addressPostalCode: null,
      addressPostOffice: null,
      state: null,
      extra1: null,
      extra2: null,
      latitude: null,
      longitude: null,
    }
  }
}

export class AddressCollection extends Collection<Address> {
  protected make(values: Partial<Values>) {
    return new Address(values)
  }
}
