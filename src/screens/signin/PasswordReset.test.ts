import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openOffice } from '../../model/office.fixture'
import { PasswordReset } from './PasswordReset'

let sent: [path: string, form: Record<string, string>][]
let answer: object
let status: number

beforeEach(() => {
  sent = []
  status = 200
  answer = {}
  vi.stubGlobal('location', { origin: 'https://care.test' })
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    sent.push([new URL(url).pathname, Object.fromEntries(new URLSearchParams(body as string))])
    return new Response(JSON.stringify(answer), { status })
  })
})
afterEach(() => vi.unstubAllGlobals())

it('asks for the digits of the phone number until they are right', async () => {
  const reset = new PasswordReset({ isPhone: true, onReset: vi.fn<() => void>() })
  reset.set('email', 'ann')
  answer = { status: 'NOEMAIL', sms: '*12' }
  await reset.submit()
  expect(reset).toMatchObject({ step: 'phoneDigits', phoneHint: '*12' })
  reset.set('sms', '0000')
  answer = { status: 'NOUSER' }
  await reset.submit()
  expect(reset).toMatchObject({ step: 'phoneDigits', errors: ['Username or email not matching'] })
  reset.set('sms', '9912')
  answer = { status: 'OK' }
  await reset.submit()
  expect(reset).toMatchObject({ step: 'sent', errors: [] })
  expect(reset.success).toMatch(/^Recovery SMS sent/)
  expect(sent).toEqual([
    ['/rp/carer/forgot', { email: 'ann' }],
    ['/rp/carer/forgot', { email: 'ann', sms: '0000' }],
    ['/rp/carer/forgot', { email: 'ann', sms: '9912' }],
  ])
})

it.each([
  ['', '', 'Enter a value'],
  ['secret', '', 'Retype password'],
  ['secret', 'sceret', 'Passwords do not match'],
])('does not send the password "%s" confirmed as "%s"', async (password, passwordConfirm, message) => {
  const reset = new PasswordReset({ key: 'K', isPhone: false, onReset: vi.fn<() => void>() })
  reset.set('password', password)
  reset.set('passwordConfirm', passwordConfirm)
  await reset.submit()
  expect(reset.fieldMessage).toBe(message)
  expect(sent).toEqual([])
})

it('sets a PIN that was typed twice', async () => {
  const onReset = vi.fn<() => void>()
  const reset = new PasswordReset({ key: 'K', isPhone: true, onReset })
  for (const pin of ['', '82', '83', '82', '82']) {
    for (const digit of pin) reset.entry.type(digit)
    await reset.submit()
  }
  expect(sent).toEqual([['/rp', { key: 'K', password: '82' }]])
  expect(onReset).toHaveBeenCalledOnce()
})

it('reports a used link before anything is typed, and sends a new one', async () => {
  const reset = new PasswordReset({ key: 'K', isPhone: false, onReset: vi.fn<() => void>() })
  status = 400
  answer = { errors: { 2004: 'The link is spent or unknown' } }
  await reset.checkLink()
  expect(reset.step).toBe('spent')
  reset.askForLink()
  reset.set('email', 'una')
  answer = { errors: { 2000: 'Just sent' } }
  await reset.submit()
  expect(reset.errors).toEqual([expect.stringMatching(/^A message has just been sent/)])
  expect(sent.map(([path]) => path)).toEqual(['/rp/whose', '/rp/forgot'])
})

it('shows why the back end could not send the message', async () => {
  const reset = new PasswordReset({ isPhone: false, onReset: vi.fn<() => void>() })
  status = 400
  answer = { errors: { 3004: { errorStr: 'The number is barred' } } }
  await reset.submit()
  expect(reset.errors).toEqual(['The number is barred'])
})

it('succeeds at the second try if the first one stored the password but its answer was lost', async () => {
  const office = await openOffice('admin')
  const ask = await office.as('admin')
  await ask('POST', 'rp/forgot', { email: 'coordinator' })
  const [, key] = /#rp\/(\S+)/.exec(await ask<string>('GET', 'outbox'))!
  const onReset = vi.fn<() => void>()
  const reset = new PasswordReset({ key, isPhone: false, onReset })
  reset.set('password', 'Harbour-2048')
  reset.set('passwordConfirm', 'Harbour-2048')
  office.loseAnswers()
  await reset.submit()
  expect([reset.step, onReset.mock.calls.length]).toEqual(['newSecret', 0])
  office.network = (_request, go) => go()
  await reset.submit()
  expect([reset.step, onReset.mock.calls.length]).toEqual(['newSecret', 1])
})
