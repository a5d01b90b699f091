import { expect, test, vi } from 'vitest'
import {
  errorLines,
  errorToastLines,
  getErrorMessages,
  parseErrors,
  parseErrorsWithData,
  saveErrorLines,
} from './errors'
import { RequestError } from './http'
import { ValidationError } from './validationTexts'

const refused = (status: number, reasonPhrase: string, body: unknown = '') =>
  new RequestError('error', {
    status,
    reasonPhrase,
    responseText: typeof body === 'string' ? body : JSON.stringify(body),
    url: 'visits/5',
  })
const unanswered = (statusText: 'error' | 'timeout' | 'abort') => new RequestError(statusText, { url: 'x' })

const perhapsStored = 'This may already be saved. Check before you save again.'
const nothingIsSaved = 'The server can’t save anything at the moment. Please tell your administrator.'
const overlap = 'Visit overlaps an absence that was entered for this carer last week'

test.each<[string, RequestError, string[], string[], string[]]>([
  [
    'several codes in order, each with its text',
    refused(400, 'Bad Request', { errors: { 3003: 'moved', 2007: 'taken' } }),
    ['Visit already assigned', 'Visit has been assigned to a different carer'],
    ['Visit already assigned', 'Visit has been assigned to a different carer'],
    ['Visit already assigned', 'Visit has been assigned to a different carer'],
  ],
  [
    'a text with placeholders',
    refused(400, '', { errors: { 4002: { params: { field: 'email' } } } }),
    ["Value of the field 'email' is not unique."],
    ["Value of the field 'email' is not unique."],
    ["Value of the field 'email' is not unique."],
  ],
  [
    'nothing can be saved',
    refused(507, 'Insufficient Storage'),
    [nothingIsSaved],
    [nothingIsSaved],
    [nothingIsSaved],
  ],
  [
    'a code without a text',
    refused(400, '', { errors: { 2011: overlap } }),
    [`General error (2011: ${overlap.slice(0, 50)}...)`],
    [overlap],
    [overlap],
  ],
  [
    'a code without text or message',
    refused(400, '', { errors: { 2012: { end: 5 } } }),
    ['General error (2012)'],
    ['General error (2012)'],
    ['General error (2012)'],
  ],
  [
    'a refusal without codes',
    refused(400, 'Bad Request', { errors: {} }),
    ['Bad Request'],
    ['Bad Request'],
    ['Bad Request'],
  ],
  ['no network', unanswered('error'), ['Connection error'], ['Connection error'], ['Connection error']],
  [
    'something new without an answer',
    new RequestError('timeout', { url: 'x', mayDouble: true }),
    [perhapsStored],
    [perhapsStored],
    [perhapsStored],
  ],
  ['too late', unanswered('timeout'), ['timeout'], ['timeout'], ['Connection error']],
  [
    'a server error',
    refused(500, 'Internal Server Error', '<html>'),
    ['Internal Server Error'],
    ['Internal Server Error'],
    ['Internal Server Error'],
  ],
  [
    'deleted by a colleague',
    refused(404, '', { errors: { 2000: 'There is no such risk' } }),
    ['General error'],
    ['General error'],
    ['A colleague has deleted this.'],
  ],
  ['gone, in words', refused(404, 'Not Found'), ['Not Found'], ['Not Found'], ['Not Found']],
  ['gone, without words', refused(404, ''), ['Connection error'], ['Connection error'], ['Connection error']],
  [
    'saved, though the answer was not a record',
    new RequestError('parsererror', { status: 200, responseText: 'OK', url: 'x' }),
    ['Connection error'],
    ['Connection error'],
    [],
  ],
  [
    "a proxy's login page in place of the answer",
    new RequestError('parsererror', { status: 200, responseText: '<html>', url: 'x' }),
    ['Connection error'],
    ['Connection error'],
    ['Connection error'],
  ],
])('%s', (_, error, inAlert, inToast, afterSave) => {
  expect(errorLines(error)).toEqual(inAlert)
  expect(errorToastLines(error)).toEqual(inToast)
  expect(saveErrorLines(error)).toEqual(afterSave)
})

test('a record that may not be saved says what to fix', () => {
  const error = new ValidationError({ email: 'Enter a valid email', name: 'Enter a value' })
  expect(saveErrorLines(error)).toEqual(['Fix invalid values (Enter a valid email, Enter a value)'])
})

test('a code that the caller handles is not shown', () => {
  const handled: unknown[] = []
  const reason = { params: { endTime: 5 } }
  const error = refused(400, '', { errors: { 2007: reason, 2008: 'started' } })
  const lines = errorToastLines(error, { 2007: (text, given) => handled.push(text, given) })
  expect(lines).toEqual(['Visit already started'])
  expect(handled).toEqual(['Visit already assigned', reason])
})

test.each([undefined, '', 'null', '<html>', '{"data":1}'])('no reasons in the body %s', (body) => {
  expect(parseErrors(body)).toBeUndefined()
})

test.each([
  ['{"errors":{"2004":"x","2001":"y"}}', ['Data integrity violation', 'Illegal arguments! (x)']],
  ['{"errors":{"2998":"Own words"}}', ['Own words']],
  ['{"errors":{}}', ['Error occurred during saving']],
  ['<html>', ['Error occurred during saving']],
  ['', ['Error occurred during saving']],
])('%s reads as %j', (answer, texts) => {
  expect(getErrorMessages(answer, 'general.errors.save error')).toEqual(texts)
})

test.each([
  ['{"errors":{"2011":"x"},"data":"[1]"}', { errors: { '2011': 'x' }, data: [1] }],
  ['{"data":[1]}', { data: [1] }],
  ['{"data":"[1"}', null],
  ['', null],
])('%s with its data', (answer, body) => {
  vi.spyOn(console, 'debug').mockImplementation(() => undefined)
  expect(parseErrorsWithData(answer)).toEqual(body)
})
