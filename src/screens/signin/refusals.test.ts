import { expect, it } from 'vitest'
import { RequestError } from '../../common/http'
import { EHashMatchStateMismatch, EHashMatchStateUndefined } from './offlineLogin'
import { refusalOf, type Refusal } from './refusals'

const refused = (errors?: object, status = 400) =>
  new RequestError('error', {
    status,
    url: 'login',
    responseText: errors ? JSON.stringify({ errors }) : '<p>',
  })
const unanswered = (kind: 'error' | 'timeout') => new RequestError(kind, { url: 'login' })

it.each<[RequestError, Refusal, afterMismatch?: Refusal]>([
  [unanswered('error'), 'network', 'badCredentials'],
  [unanswered('timeout'), 'timeout', 'badCredentials'],
  [refused({ 2000: 'Bad credentials' }, 404), 'network', 'badCredentials'],
  [refused(undefined, 500), 'server'],
  [refused({ 1001: 'expired' }, 600), 'server'],
  [refused({ 1001: 'expired' }, 601), 'pinExpired'],
  [refused({ 1001: 'expired' }, 499), 'pinExpired'],
  [refused({ 1001: 'expired', 2026: 'weak' }), 'pinExpired'],
  [refused({ 1001: '', 2026: '' }), 'weakPin'],
  [refused({ 2028: 'It is the same as before' }), 'samePin'],
  [refused({ 2000: 'Bad credentials' }, 401), 'badCredentials'],
  [refused({ 2000: 'bad credentials' }), 'unknown'],
  [refused({ 2000: 'Device clock not in sync,1798761600000,5' }), 'clock'],
  [refused({ 2000: 'Unsupported version 4.1' }), 'unsupportedVersion'],
  [refused({ 2016: 'no' }, 403), 'unknown'],
  [refused(), 'unknown'],
  [new RequestError('parsererror', { status: 200, url: 'login' }), 'unknown'],
])('%o is %s', (error, refusal, afterMismatch = refusal) => {
  expect(refusalOf(error, EHashMatchStateUndefined)).toBe(refusal)
  expect(refusalOf(error, EHashMatchStateMismatch)).toBe(afterMismatch)
})
