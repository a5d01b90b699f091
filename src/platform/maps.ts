/** The build's VITE_MAPS and VITE_APPLE_MAPS replace the usual map services. */
const googleMaps = import.meta.env.VITE_MAPS || 'https://maps.google.com'
const appleMaps = import.meta.env.VITE_APPLE_MAPS || 'https://maps.apple.com'

/** The build's VITE_MAP_TILES is where the background of maps comes from; VITE_MAP_CREDIT names its owner. */
export const mapTiles = {
  address: import.meta.env.VITE_MAP_TILES,
  credit: import.meta.env.VITE_MAP_CREDIT,
}

/** The address that opens a place in the phone's map app. `query` is "q=60.18,24.95" or "daddr=..." */
export const mapAddress = (query: string, isApple: boolean) =>
  isApple ? `${appleMaps}/?${query}` : `${googleMaps}/maps?ie=UTF-8&${query}`
