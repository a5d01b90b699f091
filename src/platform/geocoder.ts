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

/** VITE_GEOCODER of the build names the geocoding service; without it the back end's own serves. */
export const geocoderUrl = (address: string) =>
  `${import.meta.env.VITE_GEOCODER || 'outside/geocode'}?address=${encodeURIComponent(address)}`
