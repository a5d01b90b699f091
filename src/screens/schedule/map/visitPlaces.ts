import type { Client } from '../../../model/client/Client'
import type { Visit } from '../../../model/visit/Visit'

export interface VisitPlace {
  kind: 'visit' | 'checkIn' | 'checkOut'
  latitude: number
  longitude: number
  /** The carer's phone was within this many metres; 0 when unknown. */
  accuracy: number
}

/** Where a visit is planned, and where the carer started and ended it, as far as these are known: 0 and 0 mean unknown. */
export function getVisitPlaces(visit: Visit, client?: Client | null): VisitPlace[] {
  const { lat, lng } = visit.getLocation(client)
  const recorded = visit.get('visitLocation') ?? {}
  const places: VisitPlace[] = [
    { kind: 'visit', latitude: lat, longitude: lng, accuracy: 0 },
    {
      kind: 'checkIn',
      latitude: recorded.startLocationLat,
      longitude: recorded.startLocationLon,
      accuracy: Math.trunc(recorded.startLocationAccuracy || 0),
    },
    {
      kind: 'checkOut',
      latitude: recorded.endLocationLat,
      longitude: recorded.endLocationLon,
      accuracy: Math.trunc(recorded.endLocationAccuracy || 0),
    },
  ]
  return places
    .map((place) => ({ ...place, latitude: place.latitude || 0, longitude: place.longitude || 0 }))
    .filter(({ latitude, longitude }) => latitude !== 0 || longitude !== 0)
}
