/** The geocoder's answer for an address: the places found, the best one first. */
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

/** The build's VITE_GEOCODER names the geocoding service. Without it, the back end's own is used. */
export const geocoderUrl = (address: string) =>
  `${import.meta.env.VITE_GEOCODER || 'outside/geocode'}?address=${encodeURIComponent(address)}`
