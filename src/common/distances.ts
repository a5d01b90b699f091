import {
  ECountryCodeUK,
  ECountryCodeUK_NIR,
  ENurseTravelMethodBicycle,
  ENurseTravelMethodCar,
  ENurseTravelMethodUnspecified,
  ENurseTravelMethodWalking,
  MILE_CONVERSION_RATE,
} from './constants'
import { getNumberText } from './getNumberText'
import { checkCountryCode, getPropertyAmount } from './properties'
import { EPropertyVisitMaxDistance } from './propertyNames'

const earthRadiusKm = 6371

/** The kilometres between two points given in degrees. */
export function calculateDistance(lat1: number, lon1: number, lat2: number, lon2: number) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const a =
    Math.sin(radians(lat2 - lat1) / 2) ** 2 +
    Math.sin(radians(lon2 - lon1) / 2) ** 2 * Math.cos(radians(lat1)) * Math.cos(radians(lat2))
  return earthRadiusKm * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a))
}

/**
 * Whether a carer is close enough to the client. The whole circle of possible positions must be inside the area.
 * `accuracy` is its radius in metres.
 */
export function isInsideAllowedArea(lat1: number, lon1: number, lat2: number, lon2: number, accuracy = 0) {
  const allowedMetres = getPropertyAmount(EPropertyVisitMaxDistance, 100)
  return calculateDistance(lat1, lon1, lat2, lon2) + accuracy / 1000 <= allowedMetres / 1000
}

const inMiles = () => checkCountryCode(ECountryCodeUK) || checkCountryCode(ECountryCodeUK_NIR)

/** With a leading space. */
export const getDistanceUnit = () => (inMiles() ? ' mi' : ' km')
export const getDistanceFromKilometers = (km: number) => (inMiles() ? km / MILE_CONVERSION_RATE : km)
/** Converts a price per mile or kilometre, whichever the organisation uses, to a price per kilometre. @public */
export const setPriceByKilometer = (price: number) => (inMiles() ? price / MILE_CONVERSION_RATE : price)
/** Converts a price per kilometre to the unit that the organisation uses. @public */
export const getPriceByKilometer = (price: number) => (inMiles() ? price * MILE_CONVERSION_RATE : price)

/** "2.5 km"; "12 km" from 10 km on. */
export function toExactDistanceString(km: number) {
  const distance = getDistanceFromKilometers(km)
  return getNumberText(distance, km < 10 ? 1 : 0) + getDistanceUnit()
}

/** The same, but "< 0.1 km" for very short distances. */
export const toDistanceString = (km: number) =>
  km < 0.1 ? `< ${getNumberText(0.1)}${getDistanceUnit()}` : toExactDistanceString(km)

/** The same as `toExactDistanceString`, but "0km" for no distance. */
export const toTightDistanceString = (km: number) =>
  km === 0 ? `0${getDistanceUnit().trim()}` : toExactDistanceString(km)

/** @public */
export function getExactDistanceString(lat1: number, lon1: number, lat2: number, lon2: number) {
  const km = calculateDistance(lat1, lon1, lat2, lon2)
  return toExactDistanceString(km < 0.1 ? 0 : km)
}

/** @public */
export const getDistanceString = (lat1: number, lon1: number, lat2: number, lon2: number) =>
  toDistanceString(calculateDistance(lat1, lon1, lat2, lon2))

/** "12.0 km", always with one decimal, except for "0 km". */
export const toTightLongDistanceString = (km: number, omitUnit = false) =>
  (km === 0 ? '0' : getNumberText(getDistanceFromKilometers(km), 1, true)) +
  (omitUnit ? '' : getDistanceUnit())

/** The part of a carer's record that these functions read. */
interface Traveller {
  get(name: 'travelMethod'): string | null | undefined
}

const speeds: Record<string, number> = {
  [ENurseTravelMethodBicycle]: 20,
  [ENurseTravelMethodWalking]: 6,
}

/** In km/h. @public */
export const getTravelSpeedForCarer = (carer?: Traveller | null) =>
  speeds[carer?.get('travelMethod') ?? ''] ?? 40

/** @public */
export function getTravelMethod(carer: Traveller) {
  const method = carer.get('travelMethod')
  return method === ENurseTravelMethodUnspecified ? ENurseTravelMethodCar : method
}

/** Travel time in minutes, not rounded. The minimum wins over a smaller maximum. 0 or nothing means no limit. */
export function getTravelTimeMin(
  km: number,
  minMinutes?: number | null,
  maxMinutes?: number | null,
  carer?: Traveller | null,
) {
  const minutes = (km / getTravelSpeedForCarer(carer)) * 60
  return Math.max(Math.min(minutes, maxMinutes || Infinity), minMinutes || 0)
}
