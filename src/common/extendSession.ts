import { now } from './clock'
import { TIME_MINUTE } from './constants'
import { request } from './http'
import { vl } from './vl'

/** Moves the end of the session; the fresh token comes with the answer's headers. */
export const extendSession = () => request('extendSession', { method: 'POST', mayBeEmpty: true })

let extendedAt = -Infinity

/** Whoever fills in a form is there: half an hour of typing must not end with the session. */
export function keepSession() {
  // A phone is opened by its PIN, and asks for nothing while somebody types.
  if (vl.phoneApp || now() - extendedAt < TIME_MINUTE) return
  extendedAt = now()
  extendSession().catch(() => undefined)
}
