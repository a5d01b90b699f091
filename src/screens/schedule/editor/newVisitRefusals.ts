import { getDateString, onCompanyClock } from '../../../common/dates'
import { errorLines } from '../../../common/errors'
import { RequestError } from '../../../common/http'
import { t } from '../../../common/texts'
import type { InterruptionRecord } from '../../../model/interruption/InterruptionRecord'

/** "Holiday 1 Jun 2026–5 Jun 2026"; an absence without an end has an arrow. */
export function absenceInWords({ description, startTime, endTime }: Partial<InterruptionRecord>) {
  const end = endTime ? `–${getDateString(endTime)}` : '->'
  return `${description ?? ''} ${getDateString(startTime!)}${end}`
}

/** Why a new visit was refused, one line for each reason. The visits that it overlaps are its carer's. */
export function newVisitRefusals(error: unknown, carer?: string): string[] {
  const data = error instanceof RequestError ? error.responseJSON?.data : undefined
  const given = Array.isArray(data) ? (data as unknown[]) : []
  const own: string[] = []
  const others = errorLines(error, {
    2006: () => own.push([carer, t('visits.overlapping visits')].filter(Boolean).join(': ')),
    2011: () => {
      const absences = given.map((text) => absenceInWords(JSON.parse(String(text)))).join(', ')
      own.push(t('visits.visit during absence', { absences }))
    },
    2012: () => {
      const date = getDateString(onCompanyClock(Number(given[0])))
      own.push(t('visits.visit after service end', { date }))
    },
  })
  return [...own, ...others]
}
