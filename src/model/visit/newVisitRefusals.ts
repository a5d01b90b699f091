import { getDateString, onCompanyClock } from '../../common/dates'
import { errorLines, parseErrorsWithData } from '../../common/errors'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { absenceInWords } from '../interruption/absenceInWords'

/** Why a new visit was refused, one line for each reason. The visits that it overlaps are its carer's. */
export function newVisitRefusals(error: unknown, carer?: string): string[] {
  const data = error instanceof RequestError ? parseErrorsWithData(error.responseText)?.data : undefined
  const given = Array.isArray(data) ? (data as unknown[]) : []
  const own: string[] = []
  const others = errorLines(error, {
    2006: () => own.push([carer, t('visits.overlapping visits')].filter(Boolean).join(': ')),
    2011: () => {
      const absences = given.map((text) => absenceInWords(JSON.parse(String(text)))).join(', ')
      own.push(t('visits.visit during absence', { absences }))
    },
    2012: () => {
      const date = given[0] ? getDateString(onCompanyClock(Number(given[0]))) : ''
      own.push(t('visits.visit after service end', { date }))
    },
  })
  return [...own, ...others]
}
