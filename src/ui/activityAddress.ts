import { backendRoot } from '../common/backendRoot'

/**
 * The page that draws how a client moves at home; null when something of it is missing. Its place is a web address, or a
 * path below the back end: nothing else may run in the frame.
 */
export function getActivityAddress(
  place: string | null | undefined,
  userId: string | null | undefined,
  token: string | null | undefined,
) {
  if (!place?.trim() || !userId || !token) return null
  const isWebAddress = /^https?:\/\//i.test(place.trim())
  if (!isWebAddress && /^([a-z][a-z\d+.-]*:|\/\/)/i.test(place.trim())) return null
  const page = isWebAddress ? place.trim() : `${backendRoot()}/${place.trim().replace(/^\/+/, '')}`
  return `${page}?userid=${encodeURIComponent(userId)}&token=${encodeURIComponent(token)}`
}
