import { helpCentreEvent } from '../platform/analytics'
import { vl } from './vl'

/** Reports an event to the office's chat and help-centre widget. The phone has none. */
export function trackIntercomEvent(name: string, metadata?: Record<string, unknown>) {
  if (!vl.phoneApp) helpCentreEvent(name, metadata)
}
