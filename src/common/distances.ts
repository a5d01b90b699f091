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

/** Kilometres between two points given in degrees. */
export function calculateDistance(lat1: number, lon1: number, lat2: number, lon2: number) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const a =
    Math.sin(radians(lat2 - lat1) / 2) ** 2 +
    Math.sin(radians(lon2 - lon1) / 2) ** 2 * Math.cos(radians(lat1)) * Math.cos(radians(lat2))
  return earthRadiusKm * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a))
}

/** Whether a carer is close enough to the client, with the whole circle in which the position may lie (metres). */
export function isInsideAllowedArea(lat1: number, lon1: number, lat2: number, lon2: number, accuracy = 0) {
  const allowedMetres = getPropertyAmount(EPropertyVisitMaxDistance, 100)
  return calculateDistance(lat1, lon1, lat2, lon2) + accuracy / 1000 <= allowedMetres / 1000
}

const inMiles = () => checkCountryCode(ECountryCodeUK) || checkCountryCode(ECountryCodeUK_NIR)

/** With the blank that stands before it. */
export const getDistanceUnit = () => (inMiles() ? ' mi' : ' km')
export const getDistanceFromKilometers = (km: number) => (inMiles() ? km / MILE_CONVERSION_RATE : km)
/** A price typed for the tenant's unit, as one for a kilometre. @public */
export const setPriceByKilometer = (price: number) => (inMiles() ? price / MILE_CONVERSION_RATE : price)
/** A price for a kilometre, as one for the tenant's unit. @public */
export const getPriceByKilometer = (price: number) => (inMiles() ? price * MILE_CONVERSION_RATE : price)

/** "2.5 km", from 10 km on "12 km" */
export function toExactDistanceString(km: number) {
  const distance = getDistanceFromKilometers(km)
  return getNumberText(distance, km < 10 ? 1 : 0) + getDistanceUnit()
}

/** The same, but "< 0.1 km" for the shortest ways. */
export const toDistanceString = (km: number) =>
  km < 0.1 ? `< ${getNumberText(0.1)}${getDistanceUnit()}` : toExactDistanceString(km)

/** The same as `toExactDistanceString`, but "0km" for no way at all. */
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

/** Always with one decimal, "12.0 km", but "0 km". */
export const toTightLongDistanceString = (km: number, omitUnit = false) =>
  (km === 0 ? '0' : getNumberText(getDistanceFromKilometers(km), 1, true)) +
  (omitUnit ? '' : getDistanceUnit())

/** What of a carer's record these functions read. */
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

/** Minutes, not rounded. The least time wins over a smaller greatest one; 0 or none sets no bound. */
export function getTravelTimeMin(
  km: number,
  minMinutes?: number | null,
  maxMinutes?: number | null,
  carer?: Traveller | null,
) {
  const minutes = (km / getTravelSpeedForCarer(carer)) * 60
  return Math.max(Math.min(minutes, maxMinutes || Infinity), minMinutes || 0)
}
