import { errorReasonLines, parseErrors } from './errors'
import type { ErrorBody } from './http'
import { tKey } from './texts'

/** One text for each reason of a refused request; an answer without reasons gives the default text. */
export function getErrorMessages(answerText: string | null | undefined, defaultKey?: string) {
  const texts = errorReasonLines(parseErrors(answerText) ?? {})
  return texts.length ? texts : [defaultKey ? tKey(defaultKey) : 'Error']
}

/** The body of a refusal, its `data` read too where that came as text; null when it can't be read. */
export function parseErrorsWithData(answerText: string | null | undefined): ErrorBody | null {
  if (!answerText) return null
  try {
    const body = JSON.parse(answerText) as ErrorBody
    const { data } = body
    return data && typeof data === 'string' ? { ...body, data: JSON.parse(data) as unknown } : body
  } catch (error) {
    console.debug('error parsing failed:', error)
    return null
  }
}
