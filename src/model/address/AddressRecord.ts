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
  /** Both 0 while the address is not located. */
  latitude: number
  longitude: number
}

/** One that nobody has written yet. */
export const noAddress = () =>
  ({
    addressRoad: '',
    addressPostalCode: '',
    addressPostOffice: '',
    latitude: 0,
    longitude: 0,
  }) as AddressRecord

/** An address that people choose by its name: a place of visits or the start of a carer's day. */
export interface NamedAddressRecord extends AddressRecord {
  nameFI: string
  nameEN: string
}
