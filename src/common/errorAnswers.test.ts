import { expect, test, vi } from 'vitest'
import { getErrorMessages, parseErrorsWithData } from './errorAnswers'

test.each([
  ['{"errors":{"2004":"x","2001":"y"}}', ['Data integrity violation', 'Illegal arguments']],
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
