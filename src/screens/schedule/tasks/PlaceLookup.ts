import { delay } from '../../../common/clock'
import { trackFault } from '../../../common/errorReports'
import { GeocodingError, getAddressQuery, getCode } from '../../../common/places'
import type { AddressRecord } from '../../../model/address/AddressRecord'
import type { Place } from '../../../ui/map'

type Address = Partial<AddressRecord> | null | undefined

const partsOf = (address: Address) => {
  const { addressRoad, address2, addressPostOffice, addressPostalCode, state } = address ?? {}
  return [addressRoad, address2, addressPostOffice, addressPostalCode, state] as const
}

/** Looks up the place of a typed address. Only the answer to the latest request counts. */
export class PlaceLookup {
  #question = {}
  #asked: string | null
  #pending: Promise<void> = Promise.resolve()

  constructor(
    address: Address,
    private readonly onFound: (place: Place) => void,
  ) {
    this.#asked = getAddressQuery(...partsOf(address))
  }

  /** Asks once for each address. */
  ask(address: Address) {
    const query = getAddressQuery(...partsOf(address))
    if (query === this.#asked) return
    this.#asked = query
    this.#pending = this.#find(address, (this.#question = {}))
  }

  async #find(address: Address, question: object) {
    try {
      const place = await getCode(...partsOf(address))
      if (!place || question !== this.#question) return
      this.onFound({ latitude: place.latitude, longitude: place.longitude })
    } catch (error) {
      // The pin stays where it is, and can be dragged.
      if (!(error instanceof GeocodingError)) trackFault(error)
    }
  }

  /** Called when the user has moved the pin on the map: a late answer must not move it away. */
  drop() {
    this.#question = {}
  }

  /** Called before a save: waits for the place of the latest address, unless the service is slow. */
  async settle() {
    await Promise.race([this.#pending, delay(5000)])
  }
}
