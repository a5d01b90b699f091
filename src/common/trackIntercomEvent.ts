import { helpCentreEvent } from '../platform/analytics'
import { vl } from './vl'

/** Tells the office's chat and help-centre widget what was done; the phone has none. */
export function trackIntercomEvent(name: string, metadata?: Record<string, unknown>) {
  if (!vl.phoneApp) helpCentreEvent(name, metadata)
}
