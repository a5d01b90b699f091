/** VITE_MAPS and VITE_APPLE_MAPS of the build name other map services than the usual ones. */
const googleMaps = import.meta.env.VITE_MAPS || 'https://maps.google.com'
const appleMaps = import.meta.env.VITE_APPLE_MAPS || 'https://maps.apple.com'

/** The address that opens the phone's map app at a place; `query` is "q=60.18,24.95" or "daddr=..." */
export const mapAddress = (query: string, isApple: boolean) =>
  isApple ? `${appleMaps}/?${query}` : `${googleMaps}/maps?ie=UTF-8&${query}`
