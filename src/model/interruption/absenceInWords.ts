import { getDateString } from '../../common/dates'
import type { InterruptionRecord } from './InterruptionRecord'

/** "Holiday 1 Jun 2026–5 Jun 2026"; an absence without an end has an arrow. */
export function absenceInWords({ description, startTime, endTime }: Partial<InterruptionRecord>) {
  const end = endTime ? `–${getDateString(endTime)}` : '->'
  return `${description ?? ''} ${getDateString(startTime!)}${end}`.trim()
}
