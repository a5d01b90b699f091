/** VITE_MAPS and VITE_APPLE_MAPS of the build name other map services than the usual ones. */
const googleMaps = import.meta.env.VITE_MAPS || 'https://maps.google.com'
const appleMaps = import.meta.env.VITE_APPLE_MAPS || 'https://maps.apple.com'

/** VITE_MAP_TILES of the build draws the ground of maps, VITE_MAP_CREDIT names whose it is. */
export const mapTiles = {
  address: import.meta.env.VITE_MAP_TILES,
  credit: import.meta.env.VITE_MAP_CREDIT,
}

/** The address that opens the phone's map app at a place; `query` is "q=60.18,24.95" or "daddr=..." */
export const mapAddress = (query: string, isApple: boolean) =>
  isApple ? `${appleMaps}/?${query}` : `${googleMaps}/maps?ie=UTF-8&${query}`
