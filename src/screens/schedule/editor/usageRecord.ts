import { request } from '../../../common/http'
import { vl } from '../../../common/vl'

/** Counts who reads the change log, where the build names a service for it. Nobody waits for its answer. */
export function sendUsageRecord() {
  const address = import.meta.env.VITE_USAGE_RECORDS
  if (!address) return
  const json = { view: 'Visit history log', userId: vl.user.id, host: location.host }
  request(address, { method: 'POST', json, credentials: 'none', expect: 'text' }).catch(() => undefined)
}
