import { backendRoot } from '../common/backendRoot'
import { getPropertyValue, isPropertyEnabled } from '../common/properties'
import { EPropertyOrvelaGraphUrlForClient, EPropertyOrvelaToken } from '../common/propertyNames'

/**
 * The address of the page that shows how a client moves at home, or null when a setting or the client's id is missing.
 * The setting must hold a web address or a path on the back end; nothing else may run in the frame.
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
