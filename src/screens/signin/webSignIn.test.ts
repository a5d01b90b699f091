import { afterEach, expect, test, vi } from 'vitest'
import { setTime } from '../../common/clock'
import { setClock } from '../../common/clock'
import { RequestError } from '../../common/http'
import { setLanguage } from '../../common/texts'
import { refusalLines, signIn } from './webSignIn'

const refusal = (status: number, errors?: object) =>
  new RequestError('error', { status, responseText: errors && JSON.stringify({ errors }), url: 'login' })
const failed = 'Username or password incorrect.'
const clock = 'Incorrect time or timezone detected. Update your device clock settings.'

afterEach(() => {
  setClock()
  vi.unstubAllGlobals()
})

test.each([
  [0, undefined, 'Check network coverage and try again'],
  [600, { 2000: 'Bad credentials' }, 'An unexpected error occurred. Please reload the page.'],
  [601, undefined, failed],
  [400, { 2000: 'Bad credentials' }, failed],
  [400, { 2018: 'blank' }, failed],
  [400, { 2000: 'Unsupported version 4.1' }, 'An unexpected error occurred. Please reload the page.'],
  [400, { 2000: 'Device clock not in sync' }, clock],
  [400, { 2000: 'Device clock not in sync,soon,5' }, clock],
])('status %i with %o', (status, errors, line) => {
  expect(refusalLines(refusal(status, errors))).toEqual([line])
})

test("a proxy's page in place of the answer says nothing about the password", () => {
  const error = new RequestError('parsererror', {
    status: 200,
    responseText: '<p>Accept the terms',
    url: 'login',
  })
  expect(refusalLines(error)).toEqual(['Check network coverage and try again'])
})

test('tells how far the clock is off', () => {
  const serverTime = new Date(2026, 2, 12, 9, 5, 7).getTime()
  setTime(serverTime - 7 * 60_000)
  const message = `Device clock not in sync,${serverTime},5`
  const line = () => refusalLines(refusal(400, { 2000: message }))[0]
  expect(line()).toMatch(/\(-7 minutes\).* is 5 minutes.*12 Mar 2026, 09:05:07/)
  // The country isn't known before the sign-in.
  setLanguage('fi-FI')
  expect(line()).toContain('12.3.2026')
  setLanguage('en-US')
})

test('says what is wrong with a new password', () => {
  expect(refusalLines(refusal(400, { 2018: 'blank' }), true)).toEqual([
    'Password starts or ends with a space',
  ])
})

test('signing in to another organisation clears what the last one stored', async () => {
  const answer = (id: number) => ({
    settings: { id },
    userRole: 'ROLE_MANAGER',
    userAuthId: 3,
    publicHolidays: [{ id: 1 }],
  })
  const organisations = [1, 1, 2]
  vi.stubGlobal('fetch', () =>
    Promise.resolve(Response.json(answer(organisations.shift()!), { headers: { headertoken: 'secret' } })),
  )
  const credentials = { username: 'manager', password: 'x' }
  await signIn(credentials)
  expect(localStorage.getItem('user')).toBe('initialize')
  localStorage.setItem('kept', 'yes')
  await signIn(credentials)
  expect(localStorage.getItem('kept')).toBe('yes')
  await signIn(credentials)
  expect([localStorage.getItem('kept'), localStorage.getItem('token')]).toEqual([null, 'secret'])
  expect(localStorage.getItem('publicHolidays')).toBe('[{"id":1}]')
})
