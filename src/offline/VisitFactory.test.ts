import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TIME_DAY, TIME_HOUR } from '../common/constants'
import type { AdditionalNurseActivityRecord, VisitRecord } from '../model/visit/VisitRecord'
import { TestBackEnd, type Network } from './backEnd.fixture'
import { settle } from './device.fixture'
import { startPhone, type TestPhone } from './phone.fixture'

const day = new Date(2027, 0, 4).getTime()
const at = (hours: number) => ({
  plannedStartTime: day + hours * TIME_HOUR,
  plannedEndTime: day + (hours + 1) * TIME_HOUR,
})

let backEnd: TestBackEnd
let phone: TestPhone

beforeEach(async () => {
  backEnd = new TestBackEnd()
  backEnd.plan(5, at(10))
  backEnd.plan(6, at(8))
  phone = await startPhone(backEnd)
})
afterEach(() => vi.unstubAllGlobals())

async function openDay(start = day) {
  const factory = new phone.VisitFactory()
  const visits = factory.createNurseRangeCollection(7, start, start + TIME_DAY)
  const told: string[] = []
  for (const event of ['fetch', 'allFetched', 'fetchError', 'vl:noData'] as const)
    visits.events.on(event, () => told.push(event))
  for (const event of ['network:success', 'network:offline'] as const)
    phone.vent.on(event, () => told.push(event))
  await settle()
  return { factory, visits, told }
}

test("an additional carer's status follows the back end", async () => {
  const { visits } = await openDay()
  const visit = visits.get(5)!
  const report = (status: string) =>
    [{ id: 9, nurseId: 7, status }] as VisitRecord['additionalNurseActivities']
  visit.set({ nurse_id: 3, additionalUsers: [7], additionalNurseActivities: report('NOT_STARTED') })
  expect(visit.getStatus(7)).toBe('NOT_STARTED')
  visit.set({ additionalNurseActivities: report('OK') }, { fromBackend: true })
  expect(visit.getStatus(7)).toBe('OK')
})

const ids = (visits: { map: <T>(each: (visit: { id: number | null }) => T) => T[] }) =>
  visits.map(({ id }) => id)
const restart = async (options = {}) => {
  phone.kill()
  phone = await startPhone(backEnd, { device: phone.device, time: phone.clock.time, ...options })
}

test('a day is loaded once, then comes from the cache and is kept up to date by polls', async () => {
  const first = await openDay()
  expect(ids(first.visits)).toEqual([6, 5])
  await phone.clock.pass(1500)
  await restart()
  backEnd.requests = []
  backEnd.plan(6, { ...at(12), description: 'Key under the mat' })
  backEnd.plan(8, at(9))
  backEnd.visits.delete(5)

  const { visits, told } = await openDay()
  expect(ids(visits)).toEqual([6, 5])
  expect(backEnd.requests).toEqual([])
  await phone.clock.pass(2000)
  await settle()
  expect(ids(visits)).toEqual([8, 6])
  expect(visits.get(6)?.get('description')).toBe('Key under the mat')
  expect(told).toEqual(['fetch', 'network:success', 'allFetched'])
  expect([visits._fetchTimestamp, visits._pingTimestamp]).toEqual([phone.clock.time, phone.clock.time])
  expect(visits.state).toBe('ready')
  await restart()
  expect(ids((await openDay()).visits)).toEqual([8, 6])
})

test.each<[Network, boolean]>([
  ['off', true],
  ['proxy page', true],
  ['error object', true],
  ['on', false],
])(
  'a poll over a network that is "%s" empties the day only when the back end says so',
  async (network, stays) => {
    const { visits, told } = await openDay()
    backEnd.visits.clear()
    backEnd.network = network
    await phone.clock.pass(2000)
    await settle()
    expect(visits.length).toBe(stays ? 2 : 0)
    expect(told).toEqual(stays ? ['fetch', 'network:offline'] : ['fetch', 'network:success', 'allFetched'])
    const documents = await phone.pouchManager.copies('visits/')
    expect(documents).toHaveLength(stays ? 2 : 0)
  },
)

test('a phone that is unlocked without network shows the day from its cache', async () => {
  await openDay()
  await phone.clock.pass(1500)
  await restart()
  backEnd.network = 'off'
  phone.setSessionRefused(true)
  const { visits, told } = await openDay()
  expect([ids(visits), visits.state, told]).toEqual([[6, 5], 'ready', []])
})

test('without network and cache, polling continues until the day is loaded', async () => {
  backEnd.network = 'off'
  const { visits, told } = await openDay()
  expect([told, visits.state]).toEqual([['vl:noData'], 'failed'])
  await phone.clock.pass(2000)
  backEnd.network = 'on'
  await phone.clock.pass(30_000)
  await settle()
  expect(ids(visits)).toEqual([6, 5])
  expect(told.slice(-3)).toEqual(['fetch', 'network:success', 'allFetched'])
})

test('a day that is no longer shown is no longer updated', async () => {
  const { factory, visits, told } = await openDay()
  backEnd.plan(9, at(15))
  await phone.clock.pass(2000)
  const next = factory.createNurseRangeCollection(7, day + TIME_DAY, day + 2 * TIME_DAY)
  await settle()
  const seen = [...told]
  backEnd.plan(10, at(16))
  await phone.clock.pass(60_000)
  expect(told.filter((event) => !event.startsWith('network'))).toEqual(
    seen.filter((event) => !event.startsWith('network')),
  )
  expect(visits.get(10)).toBeUndefined()
  expect(next.state).toBe('ready')
  factory.destroy()
  backEnd.requests = []
  await phone.clock.pass(60_000)
  expect(backEnd.requests).toEqual([])
})

test('late answers for one carer do not reach the next carer’s day', async () => {
  await openDay()
  backEnd.plan(5, { status: 'STARTED' })
  backEnd.network = 'slow'
  const arrive = async () => {
    await settle()
    for (const go of backEnd.held.splice(0)) go()
    await settle()
  }
  const polling = phone.clock.pass(2000)
  await arrive()
  await polling
  phone.vent.fire('logout')
  phone.signIn(8)
  phone.vent.fire('login')
  await arrive()
  expect(await phone.pouchManager.copies('visits/')).toEqual([])
})

const begin = (phone: TestPhone, id: number) =>
  new phone.VisitFactory()
    .createAndFetchSingleVisitModel(id)
    .then((visit) =>
      visit.set({ status: 'STARTED', actualStartTime: day + 10 * TIME_HOUR, notes: 'Slept well' }),
    )

test('a visit that has begun stays and keeps its documentation, whatever the poll says', async () => {
  const { visits } = await openDay()
  const visit = await begin(phone, 5)
  // The list holds another object of this visit, which still says "not started".
  expect(visits.get(5)?.get('status')).toBe('NOT_STARTED')
  backEnd.plan(5, { ...at(11), description: 'Bring gloves', notes: 'From the office' })
  await phone.clock.pass(2000)
  await settle()
  expect(visits.get(5)?.toJSON()).toMatchObject({ ...at(11), status: 'STARTED', notes: 'Slept well' })

  backEnd.visits.clear()
  await phone.clock.pass(30_000)
  await settle()
  expect(ids(visits)).toEqual([5])
  await restart()
  const after = await new phone.VisitFactory().createAndFetchSingleVisitModel(5)
  expect(after.toJSON()).toMatchObject({
    status: 'STARTED',
    notes: 'Slept well',
    description: 'Bring gloves',
  })

  // Once it is ended and the back end has it, it may go.
  backEnd.network = 'off'
  await new phone.VisitFactory().save(after.set('status', 'OK'))
  await phone.clock.pass(1000)
  const { visits: again } = await openDay()
  backEnd.network = 'on'
  await phone.clock.pass(2000)
  expect(ids(again)).toEqual([5])
  await phone.clock.pass(90_000)
  backEnd.visits.clear()
  await phone.clock.pass(30_000)
  await settle()
  expect(ids(again)).toEqual([])
  expect(visit.get('notes')).toBe('Slept well')
})

test('a poll does not touch unsent changes, even on a visit that is not in progress', async () => {
  const { visits } = await openDay()
  backEnd.network = 'saves refused'
  const visit = await new phone.VisitFactory().createAndFetchSingleVisitModel(5)
  await new phone.VisitFactory().save(visit.set('status', 'CANCELLED'))
  backEnd.plan(5, { description: 'Bring gloves' })
  await phone.clock.pass(2000)
  await settle()
  expect(visits.get(5)?.toJSON()).toMatchObject({ status: 'CANCELLED', description: 'Bring gloves' })
})

test('changes that the carer makes while the visit is being fetched are merged, not overwritten', async () => {
  const { visits } = await openDay()
  const screen = await new phone.VisitFactory().createAndFetchSingleVisitModel(5)
  backEnd.plan(5, { description: 'Bring gloves' })
  const answer = backEnd.fetch
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) => {
    const response = await answer(url, call)
    if (/visits\/5/.test(url)) screen.set({ status: 'STARTED', notes: 'Slept well' })
    return response
  })
  await phone.clock.pass(2000)
  await phone.clock.pass(5000)
  expect(visits.get(5)?.toJSON()).toMatchObject({ notes: 'Slept well', description: 'Bring gloves' })
  await restart()
  const after = await new phone.VisitFactory().createAndFetchSingleVisitModel(5)
  expect(after.toJSON()).toMatchObject({ status: 'STARTED', notes: 'Slept well' })
})

test('an answer from before a save does not undo it, even if the save has reached the back end since', async () => {
  backEnd.plan(5, { status: 'STARTED', notes: 'Awake' })
  const { visits, factory } = await openDay()
  const visit = visits.get(5)!
  const { fetch } = backEnd
  let answer = () => {}
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) => {
    const response = await fetch(url, call)
    if (call.method === 'GET' && url.includes('/visits/5')) await new Promise<void>((go) => (answer = go))
    return response
  })
  const refreshing = factory.refresh(visit)
  await settle()
  await factory.save(visit.set({ status: 'CANCELLED', notes: 'Went out' }))
  await phone.clock.pass(1000)
  expect(backEnd.visits.get(5)!.status).toBe('CANCELLED')
  answer()
  await refreshing
  expect(visit.attributes).toMatchObject({ status: 'CANCELLED', notes: 'Went out' })
})

test('a withdrawn cancellation does not come back, whenever an older answer arrives', async () => {
  const cameBack: number[] = []
  for (let moments = 0; moments < 30; moments++) {
    backEnd.plan(5, { status: 'CANCELLED' })
    phone = await startPhone(backEnd)
    const factory = new phone.VisitFactory()
    const visit = await factory.createAndFetchSingleVisitModel(5)
    const refreshing = factory.refresh(visit)
    for (let rest = moments; rest > 0; rest--) await new Promise((resolve) => setImmediate(resolve))
    await factory.save(visit.set({ status: 'NOT_STARTED' }))
    await refreshing
    await phone.clock.pass(10_000)
    const [copy] = await phone.pouchManager.copies<VisitRecord>('visits/')
    const states = [visit.get('status'), copy!.status, backEnd.visits.get(5)!.status]
    if (states.some((status) => status !== 'NOT_STARTED')) cameBack.push(moments)
  }
  expect(cameBack).toEqual([])
})

test('a proxy’s answer in place of a visit does not become the visit', async () => {
  backEnd.network = 'error object'
  await expect(new phone.VisitFactory().createAndFetchSingleVisitModel(5)).rejects.toThrow('visits/5')
  backEnd.network = 'on'
  const visit = await new phone.VisitFactory().createAndFetchSingleVisitModel(5)
  expect(visit.get('plannedStartTime')).toBe(day + 10 * TIME_HOUR)
})

test('polling pauses while the phone is locked or the session is refused', async () => {
  await openDay()
  const polls = () => backEnd.requests.filter((request) => request.includes('ping')).length
  phone.vent.fire('login:lockScreenActive')
  phone.vent.fire('global:focus')
  await phone.clock.pass(60_000)
  expect(polls()).toBe(0)
  phone.vent.fire('login:offlineLogin')
  phone.setSessionRefused(true)
  await phone.clock.pass(60_000)
  expect(polls()).toBe(0)
  phone.setSessionRefused(false)
  phone.vent.fire('login:onlineRestored')
  phone.vent.fire('login')
  await phone.clock.pass(2000)
  expect(polls()).toBe(1)
})

test('a day that is still loading when the phone is put away is polled when the carer returns', async () => {
  const polls = () => backEnd.requests.filter((request) => request.includes('ping')).length
  const opening = openDay()
  phone.vent.fire('global:blur')
  expect(ids((await opening).visits)).toEqual([6, 5])
  await phone.clock.pass(60_000)
  expect(polls()).toBe(0)
  phone.vent.fire('login:lockScreenRequestRejected')
  await phone.clock.pass(2000)
  expect(polls()).toBe(1)
})

test('a day that opens behind the lock screen is polled once the lock screen is gone', async () => {
  const polls = () => backEnd.requests.filter((request) => request.includes('ping')).length
  const { reqres } = await import('../common/events')
  reqres.setHandler('login:isLocked', () => true)
  await openDay()
  await phone.clock.pass(60_000)
  expect(polls()).toBe(0)
  phone.vent.fire('login')
  await phone.clock.pass(2000)
  expect(polls()).toBe(1)
})

test.each([
  ['5', 5],
  ['0', 30],
  ['-1', 30],
  ['soon', 30],
  ['', 30],
])('with a poll cycle of "%s", the phone polls every %i s', async (mobileVisitPollCycleSec, seconds) => {
  phone = await startPhone(backEnd, { properties: { mobileVisitPollCycleSec } })
  await openDay()
  await phone.clock.pass(2000 + 3 * seconds * 1000)
  expect(backEnd.requests.filter((request) => request.includes('ping'))).toHaveLength(4)
})

test('an unreadable cache counts as an empty one', async () => {
  await openDay()
  vi.spyOn(phone.pouchManager, 'getDB').mockRejectedValue(new Error('Broken'))
  backEnd.requests = []
  const { visits } = await openDay()
  expect(ids(visits)).toEqual([6, 5])
  expect(backEnd.requests[0]).toContain('rangeForNurse')
})

const visit = (values: object) => values as VisitRecord
const state = (id: number, serviceElementId: number, value: string, timestamp: number | null) => ({
  id,
  visitId: 5,
  serviceElementId,
  value,
  timestamp,
})

test('a visit in progress takes over the plan and newer service states, but nothing that the carer records', async () => {
  const { mergeVisit } = await import('./mergeVisit')
  const { ServiceCollection } = await import('../model/service/ServiceCollection')
  const element = (id: number, uiType: string) => ({ id, uiType })
  const catalogue = new ServiceCollection([
    {
      id: 1,
      serviceElements: [element(11, 'STATUS'), element(12, 'STATUS'), element(13, 'TEXTFIELD')] as never,
    },
  ])
  const own = {
    status: 'STARTED',
    notes: 'Mine',
    actualStartTime: 1,
    features: [1],
    cancellation: {},
    userStartTime: 2,
    // Shows a back end that was restored from an older copy what it lacks.
    revisionTimestamp: 9,
  }
  const phoneCopy = visit({
    ...own,
    services: [1],
    nurse_id: 7,
    serviceValues: [state(1, 11, 'PROCESSING', null), state(2, 12, 'OK', 500), state(3, 13, 'typed', 1)],
  })
  const server = visit({
    status: 'NOT_STARTED',
    notes: null,
    services: [2, 1, 99],
    nurse_id: 8,
    revisionTimestamp: 4,
    recurrenceInfo: { recurrence: { requiredUsers: 2 } },
    serviceValues: [
      state(21, 11, 'OK', 400),
      state(22, 12, 'PROCESSING', 400),
      state(23, 13, '', 900),
      state(24, 98, 'OK', 1),
    ],
  })
  expect(mergeVisit(phoneCopy, server, catalogue)).toMatchObject({
    ...own,
    nurse_id: 8,
    additionalUsers: [],
    requiredUsers: 2,
    services: [1, 2, 99],
    serviceValues: [state(21, 11, 'OK', 400), state(2, 12, 'OK', 500), state(3, 13, 'typed', 1)],
  })
})

const part = (nurseId: number, status: string) =>
  ({ id: nurseId, nurseId, status, startTime: 1, endTime: null }) as AdditionalNurseActivityRecord

test.each([
  [
    'sees what the main carer records, and keeps their own report',
    {
      status: 'CANCELLED',
      notes: 'Insulin given',
      additionalNurseActivities: [part(7, 'NOT_STARTED'), part(8, 'OK')],
    },
    {
      status: 'CANCELLED',
      notes: 'Insulin given',
      additionalNurseActivities: [part(7, 'STARTED'), part(8, 'OK')],
    },
  ],
  [
    'who was removed can still finish',
    { additionalUsers: [8], additionalNurseActivities: [part(8, 'OK')] },
    { additionalUsers: [8], additionalNurseActivities: [part(8, 'OK'), part(7, 'STARTED')] },
  ],
  [
    'who has become the main carer has begun the visit',
    {
      nurse_id: 7,
      additionalUsers: [],
      status: 'NOT_STARTED',
      actualStartTime: null,
      additionalNurseActivities: [],
    },
    { nurse_id: 7, status: 'STARTED', actualStartTime: 1, resumedAt: 1, additionalNurseActivities: [] },
  ],
])('an additional carer %s', async (_case, server, expected) => {
  const { mergeHelpersVisit } = await import('./mergeVisit')
  const known = visit({ id: 5, nurse_id: 3, additionalUsers: [7], status: 'STARTED', notes: null })
  const phoneCopy = { ...known, additionalNurseActivities: [part(7, 'STARTED'), part(8, 'NOT_STARTED')] }
  expect(mergeHelpersVisit(phoneCopy, { ...known, ...visit(server) }, 7)).toMatchObject(expected)
})

test('a carer who has helped on a visit that the office had moved to tomorrow sees it as still to be done', async () => {
  const { mergeHelpersVisit } = await import('./mergeVisit')
  const known = visit({ id: 5, nurse_id: 3, additionalUsers: [7], plannedStartTime: 1 })
  const server = { ...known, plannedStartTime: TIME_DAY, additionalNurseActivities: [part(7, 'NOT_STARTED')] }
  for (const [own, expected] of [
    ['OK', 'NOT_STARTED'],
    ['STARTED', 'STARTED'],
  ] as const) {
    const phoneCopy = { ...known, additionalNurseActivities: [part(7, own)] }
    expect(mergeHelpersVisit(phoneCopy, server, 7).additionalNurseActivities).toEqual([part(7, expected)])
  }
})

test('an additional carer who has reopened their own part continues with it as the main carer', async () => {
  const { mergeHelpersVisit, withQueuedParts } = await import('./mergeVisit')
  const known = visit({ id: 5, nurse_id: 3, additionalUsers: [7], status: 'STARTED' })
  const phoneCopy = { ...known, additionalNurseActivities: [part(7, 'RESTARTED')] }
  const main = { ...known, nurse_id: 7, additionalUsers: [], additionalNurseActivities: [] }
  for (const status of ['STARTED', 'OK'] as const)
    expect(mergeHelpersVisit(phoneCopy, { ...main, status }, 7).status).toBe('RESTARTED')

  const queued = new Map([['api/v1/additionalNurseActivity/7', { data: part(7, 'RESTARTED') }]])
  const fetched = { ...known, additionalNurseActivities: [part(7, 'OK')] }
  expect(withQueuedParts(fetched, queued as never).additionalNurseActivities).toEqual([part(7, 'RESTARTED')])
})

test('a visit that this carer has begun stays theirs, even if the office gives it to a colleague', async () => {
  const { visits } = await openDay()
  await begin(phone, 5)
  backEnd.plan(5, { nurse_id: 8, additionalUsers: [7] })
  await phone.clock.pass(2000)
  expect(visits.get(5)!.toJSON()).toMatchObject({ status: 'STARTED', nurse_id: 7, additionalUsers: [] })
})

test('a visit in progress that was given to this carer and back again leaves the phone', async () => {
  backEnd.plan(5, { status: 'STARTED', notes: 'Slept well' })
  const { visits } = await openDay()
  backEnd.plan(5, { nurse_id: 8 })
  await phone.clock.pass(2000)
  expect(ids(visits)).toEqual([6])
  expect(await phone.pouchManager.copies('visits/')).toHaveLength(1)
})
