import { trackError } from '../platform/crashReports'
import { pageEvents, vent } from './events'
import { isUnclear, RequestError } from './http'
import { ValidationError } from './validationTexts'
import { vl } from './vl'

export const trackErrorMsg = (message: string, customData?: Record<string, unknown>) =>
  trackError(new Error(message), customData)

/** Reports an error only if it is a bug, not a failed request or invalid input. */
export function trackFault(error: unknown) {
  if (!(error instanceof RequestError || error instanceof ValidationError)) trackError(error)
}

/**
 * For whatever a user has started: if perhaps only the answer was lost, the screen loads again and shows what is stored. Not for
 * requests that the app sends by itself, since loading the screen may send them.
 */
export function trackFailedAction(error: unknown) {
  trackFault(error)
  if (isUnclear(error)) vent.fire('request:unclear')
}

const quotaErrors = ['QuotaExceededError', 'NS_ERROR_DOM_QUOTA_REACHED', 'QUOTA_EXCEEDED_ERR']

/**
 * Whether a write failed because the device's storage is full. PouchDB puts the browser's error in `reason`: its name, or its
 * message if the database can't be opened.
 */
export const isQuotaError = (error: unknown) => {
  const { name = '', reason = '' } = (error ?? {}) as { name?: string; reason?: string }
  return quotaErrors.includes(name) || quotaErrors.includes(reason) || /full disk/i.test(reason)
}

/** Reports an error of the phone's document store, and a full storage also to the watcher of the disk space. */
export function trackPouchError(
  message: string,
  error: unknown,
  recordOrAddress?: { url(): string } | string,
) {
  console.error(`${message}:`, error)
  if (isQuotaError(error)) pageEvents.fire('storage:quotaExceeded')
  const address =
    (typeof recordOrAddress === 'object' ? recordOrAddress.url() : recordOrAddress) || 'not found'
  trackErrorMsg(`${message}: ${address} ${JSON.stringify(error)}`, { modelUrl: address })
  if (vl.debug) vent.fire('debug:error', `${message}: ${JSON.stringify(error)}, ${address}`)
}
