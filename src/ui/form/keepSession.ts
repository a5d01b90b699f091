import { now } from '../../common/clock'
import { TIME_MINUTE } from '../../common/constants'
import { extendSession } from '../../common/extendSession'
import { vl } from '../../common/vl'

let extendedAt = -Infinity

/** Whoever fills in a form is there: half an hour of typing must not end with the session. */
export function keepSession() {
  // A phone is opened by its PIN, and asks for nothing while somebody types.
  if (vl.phoneApp || now() - extendedAt < TIME_MINUTE) return
  extendedAt = now()
  extendSession().catch(() => undefined)
}
