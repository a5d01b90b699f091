import { getDateString, onCompanyClock } from '../../common/dates'
import { errorLines, parseErrorsWithData } from '../../common/errors'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { absenceInWords } from '../interruption/absenceInWords'

function dataOf(error: unknown) {
  const data = error instanceof RequestError ? parseErrorsWithData(error.responseText)?.data : undefined
  return Array.isArray(data) ? (data as unknown[]) : []
}

const parseAbsences = (error: unknown) =>
  dataOf(error)
    .map((text) => absenceInWords(JSON.parse(String(text))))
    .join(', ')

function parseServiceEndDate(error: unknown) {
  const [end] = dataOf(error)
  return end ? getDateString(onCompanyClock(Number(end))) : ''
}

/** Why a new visit was refused, one line for each reason. The visits that it overlaps are its carer's. */
export function newVisitRefusals(error: unknown, carer?: string): string[] {
  const own: string[] = []
  const others = errorLines(error, {
    2006: () => own.push([carer, t('visits.overlapping visits')].filter(Boolean).join(': ')),
    2011: () => own.push(t('visits.visit during absence', { absences: parseAbsences(error) })),
    2012: () => own.push(t('visits.visit after service end', { date: parseServiceEndDate(error) })),
  })
  return [...own, ...others]
}
