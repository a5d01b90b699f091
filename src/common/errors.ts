import { errorBody, RequestError, type ErrorBody } from './http'
import { hasText, t, tKey } from './texts'
import { ValidationError } from './validationTexts'
import { vl } from './vl'

/** The reasons of a refusal by error code: the back end's own text, or an object whose `params` fill in the code's text. */
type ErrorReasons = NonNullable<ErrorBody['errors']>
type ErrorReason = ErrorReasons[string]

/** Whether a colleague has deleted the record: the back end gives a reason, which other causes of a 404 don't. */
export const isNotThere = (error: unknown) =>
  error instanceof RequestError && error.status === 404 && error.responseJSON?.errors !== undefined

/** Whether the back end has refused a request for the reason with this code. */
export const hasReason = (error: unknown, code: string | number): error is RequestError =>
  error instanceof RequestError && error.responseJSON?.errors?.[code] !== undefined

/** Callers can handle some codes themselves. Those aren't shown. */
type CodeHandlers = Record<string, (text: string, reason: ErrorReason) => void>

/** The reasons in the body of a refused request. */
export const parseErrors = (responseText: string | null | undefined) =>
  errorBody(responseText ?? '')?.errors ?? undefined

type Fallback = (code: string, message: string) => string

/** For users who can tell the code to support. */
const generalError: Fallback = (code, message) =>
  `${t('errors.2000')} (${code}${message && `: ${message.slice(0, 50)}...`})`
const ownMessage: Fallback = (code, message) => message || generalError(code, message)

function textOf(code: string, reason: ErrorReason, withoutText: Fallback) {
  const message = typeof reason === 'string' ? reason : ''
  if (!hasText(`errors.${code}`)) return withoutText(code, message)
  const text = tKey(`errors.${code}`, typeof reason === 'string' ? {} : reason.params) || message
  // This text alone doesn't say what to change.
  return code === '2004' && message ? `${text}! (${message})` : text
}

/** The text of a refusal for a single field. */
export const refusalText = (code: string, reason: ErrorReason) => textOf(code, reason, ownMessage)

/** One text for each code without a handler, in numerical order, which is how objects sort such keys. */
function textsOf(reasons: ErrorReasons, withoutText: Fallback, codeHandlers: CodeHandlers = {}) {
  const texts: string[] = []
  for (const [code, reason] of Object.entries(reasons)) {
    const text = textOf(code, reason, withoutText)
    if (Object.hasOwn(codeHandlers, code)) codeHandlers[code]!(text, reason)
    else texts.push(text)
  }
  return texts
}

/** The text of an answer without reasons. A lost connection, or a 404 without a text, counts as a connection error. */
function statusTextOf({ status, statusText, reasonPhrase, isPerhapsStored }: RequestError) {
  if (status === 507) return t('general.nothing is saved')
  if (isPerhapsStored) return t('general.perhaps stored')
  // A proxy has answered, often with its own login page.
  if (statusText === 'parsererror') return t('visits.connection error')
  const words = (statusText === 'error' && reasonPhrase) || statusText
  if (words !== 'error') return words
  return t(status === 0 || status === 404 ? 'visits.connection error' : 'general.unexpected error')
}

const missingCode = new WeakSet<Error>()
/** Marks an error as missing code. Trying again then reloads the page, unless something is unsaved. */
export const noteMissingCode = (error: Error) => void missingCode.add(error)

function linesOf(error: unknown, withoutText: Fallback, codeHandlers?: CodeHandlers) {
  if (missingCode.has(error as Error))
    return [
      t('general.errors.error loading content'),
      t(vl.dirty ? 'general.save first' : 'general.network connection lost'),
    ]
  if (error instanceof ValidationError) return [error.message]
  if (!(error instanceof RequestError)) return [t('general.unexpected error')]
  const reasons = error.responseJSON?.errors ?? {}
  // A failure without a line would pass for a success.
  return Object.keys(reasons).length ? textsOf(reasons, withoutText, codeHandlers) : [statusTextOf(error)]
}

/** What a screen's alert area says about a failed request, one line per reason. */
export const errorLines = (error: unknown, codeHandlers?: CodeHandlers) =>
  linesOf(error, generalError, codeHandlers)

/** The same for a toast. */
export const errorToastLines = (error: unknown, codeHandlers?: CodeHandlers) =>
  linesOf(error, ownMessage, codeHandlers)

/** What the alert area says about a failed save. After a status of 200 it was saved, unless a proxy's page has answered. */
export function saveErrorLines(error: unknown): string[] {
  if (error instanceof RequestError) {
    const isPage = error.responseText.trimStart().startsWith('<')
    if (error.status === 200 && !isPage) return []
    if (error.status === 0 && !error.isPerhapsStored) return [t('visits.connection error')]
    // The general code, which for this status means that there is no such record.
    if (error.status === 404 && hasReason(error, 2000)) return [t('form.colleague deleted')]
    // The user reads this after signing in again over the page.
    if (error.status === 401) return [t('session.not saved')]
  }
  return linesOf(error, ownMessage)
}

/** One text for each reason in the answer to a refused request. Without reasons it is the default text. @public */
export function getErrorMessages(answerText: string | null | undefined, defaultKey?: string) {
  const texts = textsOf(parseErrors(answerText) ?? {}, ownMessage)
  return texts.length ? texts : [defaultKey ? tKey(defaultKey) : 'Error']
}

/** The body of a refusal. Its `data` is parsed too if it came as text. Null if the body can't be read. */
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
