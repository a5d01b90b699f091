export { addressFields, placeField } from './addressFields'
export type { AddressPlace } from './AddressPlace'
export { useAddressPlace } from './useAddressPlace'
