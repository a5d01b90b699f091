/** What the geocoder answers to an address text: the places found, the best one first. */
export interface GeocoderAnswer {
  /** "OK", or why nothing was found. */
  status: string
  results: GeocodedPlace[]
}

export interface GeocodedPlace {
  latitude: number
  longitude: number
  /** What kind of place it is ("street_address", "locality" ...). */
  types: string[]
}

declare global {
  /** Address of the geocoding service; without one the back end's own serves. */
  var vlGeocoder: string | undefined
}

export const geocoderUrl = (address: string) =>
  `${globalThis.vlGeocoder || 'outside/geocode'}?address=${encodeURIComponent(address)}`
