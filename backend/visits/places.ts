import { calculateDistance } from '../../src/common/distances'
import type { Visit } from './Visit'

interface Place {
  latitude: number
  longitude: number
}

/** Whether the places recorded at the start and end are further from the visit's place than allowed (in metres). */
export function wrongPlaces(
  { visitLocation }: Pick<Visit, 'visitLocation'>,
  place: Place | null,
  allowed: number,
) {
  const isWrong = (latitude: number, longitude: number) =>
    !!place?.latitude &&
    !!latitude &&
    calculateDistance(latitude, longitude, place.latitude, place.longitude) * 1000 > allowed
  return {
    start: isWrong(visitLocation.startLocationLat, visitLocation.startLocationLon),
    end: isWrong(visitLocation.endLocationLat, visitLocation.endLocationLon),
  }
}
