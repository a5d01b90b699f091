import { inFinland } from '../../common/properties'
import type { AddressRecord } from './AddressRecord'

/** An address in one line, with its parts in the order used in the organisation's country. */
export function addressLine(address: Partial<AddressRecord> | null | undefined) {
  const { addressRoad, address2, addressPostalCode, addressPostOffice, state } = address ?? {}
  const parts = inFinland()
    ? [addressRoad, addressPostalCode, addressPostOffice]
    : [addressRoad, address2, addressPostOffice, state, addressPostalCode]
  return parts.filter(Boolean).join(', ')
}

/** The address of a place where people meet. In Finland no comma separates its post code from the town. */
export function placeLine(place: Partial<AddressRecord> | null | undefined) {
  if (!inFinland()) return addressLine(place)
  const town = [place?.addressPostalCode, place?.addressPostOffice].filter(Boolean).join(' ')
  return addressLine({ addressRoad: place?.addressRoad, addressPostOffice: town })
}
