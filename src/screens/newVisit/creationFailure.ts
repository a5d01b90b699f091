import { getDateString, onCompanyClock } from '../../common/dates'
import { errorLines, parseErrorsWithData } from '../../common/errors'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'

/** Why a visit or event was not created, a line for each reason. */
export function getCreationFailure(error: unknown) {
  if (!(error instanceof RequestError)) return errorLines(error)
  if (error.status === 0 && !error.isPerhapsStored)
    return [t('visits.connection error'), t('general.network connection lost')]
  const known: string[] = []
  const others = errorLines(error, {
    2006: () => known.push(t('visits.overlapping visits')),
    2011: () => known.push(t('visits.visit during absence', { absences: parseAbsences(error) })),
    2012: () => known.push(t('visits.visit after service end', { date: parseServiceEndDate(error) })),
  })
  return [...known, ...others]
}

interface Absence {
  description?: string | null
  startTime: number
  endTime?: number | null
}

const dataOf = ({ responseText }: RequestError) => {
  const data = parseErrorsWithData(responseText)?.data
  return Array.isArray(data) ? (data as unknown[]) : []
}

/** "Hospital 5 Mar 2024–7 Mar 2024, Holiday 1 Apr 2024->" */
function parseAbsences(error: RequestError) {
  return dataOf(error)
    .map((text) => JSON.parse(String(text)) as Absence)
    .map(({ description, startTime, endTime }) => {
      const end = endTime ? `–${getDateString(endTime)}` : '->'
      return `${description ?? ''} ${getDateString(startTime)}${end}`.trim()
    })
    .join(', ')
}

function parseServiceEndDate(error: RequestError) {
  const [end] = dataOf(error)
  return end ? getDateString(onCompanyClock(Number(end))) : ''
}
