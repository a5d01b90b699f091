import { beforeEach, expect, test } from 'vitest'
import { setTime } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { getDayAfter } from '../../common/dates'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import type { MessageRecord } from '../../model/message/MessageRecord'
import { openOffice } from '../../model/office.fixture'
import type { Person } from '../../ui/people'
import { composerFor } from './Composer'
import { Feed } from './Feed'

type Office = Awaited<ReturnType<typeof openOffice>>
let office: Office
let client: Client

beforeEach(async () => {
  office = await openOffice('manager', { demoDays: 14, sessionMinutes: 2 * 24 * 60 })
  client = await new Client({ id: 1 }).fetch()
})

const wholeRange = () => `0/${Number(getDayAfter(office.backend.now(), 1))}`
const names = (feed: Feed) => feed.entries.map(({ kind, record }) => `${kind} ${record.id}`)
const readToEnd = async (feed: Feed) => {
  while (!feed.isWhole && !feed.failure) await feed.loadMore()
  return feed
}
const openFeed = async () => names(await readToEnd(new Feed(client)))

/** The names of everything about client 1 that the back end has. */
async function everything() {
  const ask = await office.as('manager')
  const range = `1/${wholeRange()}`
  const visits = await ask<{ id: number }[]>('GET', `visits/range/${range}`)
  const messages = await ask<{ id: number }[]>('GET', `messages/range/${range}`)
  return [
    ...visits.map(({ id }) => `visit ${id}`),
    ...messages.map(({ id }) => `message ${id}`),
    ...client.getNotes().map(({ id }) => `note ${id}`),
  ]
}

test('the diary has each visit, message and note once, in order, even if one is deleted while it loads', async () => {
  const feed = new Feed(client)
  await feed.loadMore()
  await feed.loadMore()
  const own = feed.messages.list.find((message) => message.get('user_id') === vl.user.id)!
  await feed.messages.delete(own)
  await readToEnd(feed)

  const all = await everything()
  expect(all.length).toBeGreaterThan(100)
  expect(names(feed).toSorted()).toEqual(all.toSorted())
  const times = feed.entries.map(({ time }) => time)
  expect(times).toEqual(times.toSorted((one, other) => other - one))
  expect(await openFeed()).toEqual(names(feed))
})

test('nothing is skipped when a colleague deletes newer messages, which stay on the open page', async () => {
  const feed = new Feed(client)
  await feed.loadMore()
  const gone = feed.messages.list.models.slice(0, 3)
  const colleague = await office.as('admin')
  for (const { id } of gone) await colleague('DELETE', `messages/${id}`)
  await readToEnd(feed)
  expect(names(feed).toSorted()).toEqual(
    [...(await everything()), ...gone.map(({ id }) => `message ${id}`)].toSorted(),
  )
})

test('an open diary shows what colleagues write and carers do meanwhile, even past midnight', async () => {
  const feed = new Feed(client)
  await feed.loadMore()
  const known = names(feed)
  const colleague = await office.as('coordinator')
  const write = (value: string) => colleague('POST', 'messages', { client_id: 1, value })
  for (let count = 0; count < 12; count++) await write(`Message ${count}`)
  const planned = feed.visits.list.find((visit) => visit.get('status') === 'NOT_STARTED')!
  const carer = await office.as('carer1')
  await carer('PUT', `visits/${planned.id}`, { ...planned.toJSON(), status: 'STARTED', nurse_id: 21 })
  setTime(office.backend.now() + TIME_DAY)
  await write('The next morning')
  office.network = () => Promise.reject(new TypeError('Failed to fetch'))
  await feed.refresh()
  expect(feed.refreshError).toMatchObject({ status: 0 })
  office.network = (_request, go) => go()
  await feed.refresh()
  expect(feed.refreshError).toBeUndefined()
  const { entries } = feed
  expect(entries.filter(({ kind }) => kind === 'message').length).toBeGreaterThanOrEqual(13)
  expect(entries[0]!.record.attributes).toMatchObject({ value: 'The next morning' })
  expect(planned.get('status')).toBe('STARTED')
  expect(names(feed)).toEqual(expect.arrayContaining(known))
})

test('a visit that started days late is listed at the time it started', async () => {
  const ask = await office.as('manager')
  const [late] = await ask<{ id: number }[]>('GET', `visits/range/1/0/${office.backend.now() - 9 * TIME_DAY}`)
  const visits = office.backend as unknown as {
    visits: { table: { get(id: number): object; update(v: object): void } }
  }
  const actualStartTime = office.backend.now() - 2 * TIME_DAY
  visits.visits.table.update({ ...visits.visits.table.get(late!.id), actualStartTime })

  const { entries } = await readToEnd(new Feed(client))
  const place = entries.findIndex(({ kind, record }) => kind === 'visit' && record.id === late!.id)
  expect(entries[place - 1]!.time).toBeGreaterThanOrEqual(actualStartTime)
  expect(entries[place + 1]!.time).toBeLessThanOrEqual(actualStartTime)
})

test('a page that fails to load is reported once and requested again', async () => {
  const whole = await openFeed()
  const feed = new Feed(client)
  const answer = office.network
  const asked = () => office.requests.filter((one) => one.startsWith('GET visits/range/')).at(-1)
  for (const tries of [0, 1]) {
    office.network = async ({ path }, go) => {
      if (path.startsWith('visits/range/')) throw new TypeError('Failed to fetch')
      return go()
    }
    office.requests.length = 0
    while (!feed.failure) await feed.loadMore()
    expect(feed.failure.text).toBe('general.visits load failed')
    const lost = asked()
    office.network = answer
    await feed.loadMore()
    expect([tries, feed.failure, asked()]).toEqual([tries, null, lost])
  }
  expect(names(await readToEnd(feed))).toEqual(whole)
})

test('a diary opened at a visit loads enough pages at once to show it', async () => {
  const whole = await readToEnd(new Feed(client))
  const visits = whole.entries.filter(({ kind }) => kind === 'visit')
  const wanted = visits.at(-12)!.record.id!
  const feed = new Feed(client, String(wanted))
  await feed.loadMore()
  expect(names(feed)).toContain(`visit ${wanted}`)
  expect(names(await readToEnd(feed))).toEqual(names(whole))
})

test('the diary opens at a visit of the coming days, which a carer has cancelled', async () => {
  const start = Number(getDayAfter(office.backend.now(), 3))
  const manager = await office.as('manager')
  const recurrenceInfo = { slotStartTime: start, slotEndTime: start + 1_800_000 }
  const { id } = await manager('POST', 'api/v2/visits', { client_id: 1, nurse_id: 21, recurrenceInfo })
  const feed = await readToEnd(new Feed(client, String(id)))
  expect(names(feed)).toEqual([`visit ${id}`, ...(await openFeed())])
})

test('a message is sent once, and what is typed meanwhile stays', async () => {
  const composer = composerFor(client)
  const sent: string[] = []
  composer.onSent = (message) => sent.push(message.get('value'))
  const stored = async () => (await everything()).filter((name) => name.startsWith('message')).length
  const before = await stored()

  composer.change({ text: ' The key is with the neighbour. ' })
  const sending = composer.send()
  await composer.send()
  composer.change({ text: 'Next' })
  await sending
  expect([sent, composer.draft.text]).toEqual([['The key is with the neighbour.'], 'Next'])
  expect(await stored()).toBe(before + 1)
})

test('a draft that is open in two tabs is sent once, but a changed copy is another message', async () => {
  const { Composer } = await import('./Composer')
  const first = composerFor(client)
  first.change({ text: 'Fell in the bathroom.' })
  const [second, third] = [new Composer(first.id, client), new Composer(first.id, client)]
  const before = await everything()
  await first.send()
  await second.send()
  expect([second.draft.text, (await everything()).length]).toEqual(['', before.length + 1])
  third.change({ text: 'Fell in the kitchen.' })
  await third.send()
  expect(await everything()).toHaveLength(before.length + 2)
})

test('a message whose answer was lost waits on the device and is not stored twice', async () => {
  const composer = composerFor(client)
  const text = 'Fell in the bathroom –\nno bruises.'
  composer.change({ text })
  const answer = office.network
  office.loseAnswers('POST')
  await composer.send()
  expect(composer.failure).toEqual(['Connection error'])
  const all = await everything()

  office.network = answer
  // As after a reload.
  const { Composer } = await import('./Composer')
  const again = new Composer(composer.id, client)
  expect(again.draft.text).toBe(text)
  again.change({ tagged: [{ _type: 'nurse', id: 21 } as Person] })
  await again.send('Health')
  expect([again.draft.text, again.failure]).toEqual(['', []])
  expect(await everything()).toEqual(all)
  const ask = await office.as('manager')
  const messages = await ask<MessageRecord[]>('GET', `messages/range/1/${wholeRange()}`)
  expect(messages.find(({ value }) => value === text)).toMatchObject({ type: 'Health', taggedUsers: [21] })
  expect(new Composer(composer.id, client).draft.text).toBe('')
})

test("a second try at an organisation's own back end is not followed by a change, which could only fail", async () => {
  office.becomeOwn()
  const composer = composerFor(client)
  composer.change({ text: 'Fell in the bathroom.' })
  office.network = () => Promise.reject(new TypeError('Failed to fetch'))
  await composer.send()
  office.network = async ({ method }, go) => (method === 'PUT' ? new Response('', { status: 404 }) : go())
  await composer.send('Health')
  expect([composer.draft.text, composer.failure]).toEqual(['', []])
})

test("a carer's diary has the visits and messages that are about the carer", async () => {
  const ask = await office.as('manager')
  await vl.nurseCollection!.fetch()
  const carer = vl.nurseCollection!.models.find(({ attributes }) => attributes.username === 'carer1')!
  const composer = composerFor(carer)
  composer.change({ text: 'Back on Monday.' })
  await composer.send()
  const feed = await readToEnd(new Feed(carer))
  expect(feed.entries.find(({ kind }) => kind === 'message')?.record.attributes).toMatchObject({
    value: 'Back on Monday.',
    client_id: null,
    targetUser_id: carer.id,
  })
  const visits = await ask<{ id: number }[]>('GET', `visits/rangeForNurse/${carer.id}/${wholeRange()}`)
  expect(visits.length).toBeGreaterThan(20)
  expect(
    names(feed)
      .filter((name) => name.startsWith('visit'))
      .toSorted(),
  ).toEqual(visits.map(({ id }) => `visit ${id}`).toSorted())
})

test('a short diary whose people could not be loaded is whole after another try', async () => {
  const feed = new Feed(await new Client({ id: 3 }).fetch())
  office.network = async ({ path }, go) => {
    if (path.startsWith('nurses')) throw new TypeError('Failed to fetch')
    return go()
  }
  await feed.loadMore()
  expect(feed.failure).not.toBeNull()
  office.network = (_request, go) => go()
  await feed.loadMore()
  expect(feed).toMatchObject({ failure: null, isWhole: true })
})
