import { GeocodingError, getAddressQuery, getCode } from '../../common/places'
import { Client } from '../../model/client/Client'
import type { Nurse } from '../../model/user/Nurse'

/** How many addresses are looked up at the same time. */
const atOnce = 8

/**
 * Finds people's addresses on the map, as the editor does when an address is typed: otherwise nobody would know the way
 * there. Returns how many weren't found.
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
            // Once the service hasn't answered, don't wait for it again for thousands of others.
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
