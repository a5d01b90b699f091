import { GeocodingError, getAddressQuery, getCode } from '../../common/places'
import { Client } from '../../model/client/Client'
import type { Nurse } from '../../model/user/Nurse'

/** So many addresses are looked up at a time. */
const atOnce = 8

/**
 * Puts those who have an address on the map, as the editor does when an address is typed: without it nobody knows the way
 * there. Answers how many are not on it.
 */
export async function findPlaces(people: (Client | Nurse)[]) {
  const waiting = people.values()
  let missing = 0
  let isServed = true
  async function findNext() {
    for (const person of waiting) {
      const home = person instanceof Client ? person.get('clientAddress') : person.get('homeAddress')
      const { addressRoad, address2, addressPostOffice, addressPostalCode, state } = home
      const typed = [addressRoad, address2, addressPostOffice, addressPostalCode, state] as const
      if (getAddressQuery(...typed) === null) continue
      const place = isServed
        ? await getCode(...typed).catch((error: unknown) => {
            // Nobody waits for a service that doesn't answer once for each of thousands.
            if (!(error instanceof GeocodingError)) isServed = false
            return null
          })
        : null
      if (!place) {
        missing++
        continue
      }
      const { latitude, longitude } = place
      if (person instanceof Client)
        person.set('clientAddress', { ...person.get('clientAddress'), latitude, longitude })
      else person.set('homeAddress', { ...home, latitude, longitude })
    }
  }
  await Promise.all(Array.from({ length: atOnce }, findNext))
  return missing
}
