import type { AddressRecord, NamedAddressRecord } from '../src/model/address/AddressRecord'
import { asId, asNumber, asPart, asText, readFields } from './fields'
import type { Store } from './store'

export const emptyAddress = (): AddressRecord => ({
  addressRoad: '',
  address2: '',
  addressPostalCode: '',
  addressPostOffice: '',
  state: '',
  extra1: '',
  extra2: '',
  latitude: 0,
  longitude: 0,
})

const coordinate = (value: unknown) => asNumber(value) ?? 0

export const addressReaders = {
  id: asId,
  addressRoad: asText,
  address2: asText,
  addressPostalCode: asText,
  addressPostOffice: asText,
  state: asText,
  extra1: asText,
  extra2: asText,
  latitude: coordinate,
  longitude: coordinate,
}

export const addressFrom = asPart(emptyAddress(), addressReaders)

export const namedAddressFrom = <T extends NamedAddressRecord>(body: unknown, stored: T): T =>
  readFields<NamedAddressRecord>(body, stored, { ...addressReaders, nameFI: asText, nameEN: asText }) as T

/** Far above the ids of named places, which their own tables number. */
export const firstAddressId = 1_000_000

/** Visits and carers refer to an address by its id, so an address gets one when it is first stored. */
export const withAddressId = <T extends AddressRecord>(address: T, store: Store): T =>
  address.id ? address : { ...address, id: firstAddressId + store.nextId('address') }
