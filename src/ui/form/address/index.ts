export { addressFields, placeField, useAddressPlace } from './addressFields'
export type { AddressPlace } from './AddressPlace'
