import { getDateString } from '../../common/dates'
import type { DiagnosisRecord } from '../../model/client/ClientRecord'

/** "I10 Essential hypertension, 4 Jul 1999 - " */
export function getDiagnosisLine({ name, description, start, end }: DiagnosisRecord) {
  const words = [name, description].filter(Boolean).join(' ').trim()
  return `${words}, ${start ? getDateString(start) : ''} - ${end ? getDateString(end) : ''}`
}
