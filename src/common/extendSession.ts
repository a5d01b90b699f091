import { now } from './clock'
import { TIME_MINUTE } from './constants'
import { request } from './http'
import { vl } from './vl'

/** Extends the session. The fresh token comes in the answer's headers. */
export const extendSession = () => request('extendSession', { method: 'POST', mayBeEmpty: true })

let extendedAt = -Infinity

/** Keeps the session alive while the user fills in a form: it must not end during half an hour of typing. */
export function keepSession() {
  // A phone is unlocked by its PIN, and sends nothing while the user types.
  if (vl.phoneApp || now() - extendedAt < TIME_MINUTE) return
  extendedAt = now()
  extendSession().catch(() => undefined)
}
