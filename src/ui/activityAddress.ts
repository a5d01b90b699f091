import { backendRoot } from '../common/backendRoot'
import { getPropertyValue, isPropertyEnabled } from '../common/properties'
import { EPropertyOrvelaGraphUrlForClient, EPropertyOrvelaToken } from '../common/propertyNames'

/**
 * The page that draws how a client moves at home; null when something of it is missing. Its place is a web address, or a
 * path below the back end: nothing else may run in the frame.
 */
export function getActivityAddress(userId: string | null | undefined) {
  const place = getPropertyValue(EPropertyOrvelaGraphUrlForClient)?.trim()
  const token = getPropertyValue(EPropertyOrvelaToken)
  if (!place || !isPropertyEnabled(EPropertyOrvelaGraphUrlForClient, true) || !userId?.trim() || !token)
    return null
  const isWebAddress = /^https?:\/\//i.test(place)
  if (!isWebAddress && /^([a-z][a-z\d+.-]*:|\/\/)/i.test(place)) return null
  const page = isWebAddress ? place : `${backendRoot()}/${place.replace(/^\/+/, '')}`
  return `${page}?userid=${encodeURIComponent(userId.trim())}&token=${encodeURIComponent(token)}`
}
