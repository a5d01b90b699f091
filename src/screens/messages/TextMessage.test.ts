import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vent } from '../../common/events'
import { vl } from '../../common/vl'
import { openOffice } from '../../model/office.fixture'
import { TextMessage } from './TextMessage'

let office: Awaited<ReturnType<typeof openOffice>>
let message: TextMessage

beforeEach(async () => {
  office = await openOffice()
  await vl.nurseCollection!.fetch()
  message = new TextMessage()
  message.setText('The road is closed')
})
afterEach(() => vi.unstubAllGlobals())

const sent = () => office.requests.filter((request) => request === 'POST message')

test('goes to each carer of a team once, and to nobody while one of them has no number', async () => {
  message.addTeam('1')
  const north = message.recipients.length
  message.addTeam('1')
  expect(message.recipients).toHaveLength(north)
  message.addTeam('all')
  expect(message.withoutNumber).toHaveLength(1)
  await message.send()
  expect(sent()).toHaveLength(0)

  message.setRecipients(message.recipients.filter((carer) => !message.withoutNumber.includes(carer)))
  message.setText(`${'The road is closed. '.repeat(24)}Use the bridge`)
  await message.send()
  expect(sent()).toHaveLength(0)
  message.setText('Use the bridge')
  await Promise.all([message.send(), message.send()])
  await message.send()
  expect(message.state).toBe('done')
  expect(sent()).toHaveLength(1)
})

test('cannot be sent while another name is typed but not chosen', async () => {
  message.addTeam('1')
  message.typeName('bron')
  await message.send()
  expect(sent()).toHaveLength(0)
  message.typeName('')
  await message.send()
  expect(sent()).toHaveLength(1)
})

test.each([
  ['an empty success', () => new Response('', { status: 200 }), 'done', /^$/],
  [
    'an unreadable answer',
    () => new Response('<html>', { status: 200 }),
    'errored',
    /may already have been sent/,
  ],
  ['a fault', () => new Response('{}', { status: 500 }), 'errored', /may already have been sent/],
  ['no answer', () => Promise.reject(new TypeError('lost')), 'errored', /may already have been sent/],
  [
    'a refusal',
    () => new Response('{"errors":{"2004":""}}', { status: 400 }),
    'errored',
    /^Illegal arguments$/,
  ],
] as const)('%s', async (_case, answer, state, failure) => {
  office.network = async () => answer()
  message.addTeam('1')
  await message.send()
  expect(message.state).toBe(state)
  expect(message.text).toBe('The road is closed')
  expect(message.failure.join()).toMatch(failure)
})

test('reaches each carer once if it is sent again after a lost answer, and again as a new message', async () => {
  const texts = async () => {
    const { payload } = await office.backend.app.inject({ method: 'GET', url: '/outbox' })
    return payload.split('The road is closed').length - 1
  }
  message.setRecipients([{ id: 22, firstnames: 'Declan', lastname: 'Rathmorrow' }])
  office.loseAnswers()
  await message.send()
  office.network = (_request, go) => go()
  await message.send()
  expect([message.state, await texts()]).toEqual(['done', 1])
  const next = new TextMessage()
  next.setRecipients(message.recipients)
  next.setText('The road is closed')
  await next.send()
  expect(await texts()).toBe(2)
})

test('a draft on the page waits for its author until it is sent', async () => {
  const open = () => new TextMessage('textMessage')
  const first = open()
  first.setText('The road is closed')
  first.addTeam('1')
  vent.fire('logout')
  const again = open()
  expect([again.text, again.recipients]).toEqual([first.text, first.recipients])
  const otherTab = open()
  await again.send()
  expect(open().text).toBe('')
  await otherTab.send()
  expect([otherTab.failure.join(), sent().length]).toEqual([expect.stringContaining('another tab'), 1])
})
