export interface AddressRecord {
  id?: number | null
  addressRoad: string
  address2: string
  addressPostalCode: string
  /** The town. */
  addressPostOffice: string
  /** The county. */
  state: string
  /** The country. */
  extra1: string
  extra2: string
  /** Both are 0 until the address is located. */
  latitude: number
  longitude: number
}

export const noAddress = () =>
  ({
    addressRoad: '',
    addressPostalCode: '',
    addressPostOffice: '',
    latitude: 0,
    longitude: 0,
  }) as AddressRecord

/** An address that users choose by name: a visit location or the start of a carer's day. */
export interface NamedAddressRecord extends AddressRecord {
  nameFI: string
  nameEN: string
}
