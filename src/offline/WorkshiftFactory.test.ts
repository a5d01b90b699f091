import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TestBackEnd } from './backEnd.fixture'
import { settle } from './device.fixture'
import { startPhone, type TestPhone } from './phone.fixture'

const day = new Date(2027, 0, 4).getTime()
const plannedStartTime = day + 8 * 3_600_000
const recurrenceInfo = { recurrenceId: 3, origSlotStart: plannedStartTime }
const properties = { mobileShowWorkShiftRowsInVisitList: 'true' }
const pollCycle = 600_000

let backEnd: TestBackEnd
let phone: TestPhone

beforeEach(async () => {
  backEnd = new TestBackEnd()
  phone = await startPhone(backEnd, { properties })
})
afterEach(() => vi.unstubAllGlobals())

async function openDay() {
  const factory = new phone.WorkshiftFactory()
  const shifts = factory.createWorkShiftNurseCollection(7, day, day + 24 * 3_600_000)
  await settle()
  return { factory, shifts }
}

test('a report is kept until the back end has it, and is in the day only once', async () => {
  const shift = new phone.WorkShift({ plannedStartTime, recurrenceInfo })
  shift.set('notes', null)
  await phone.clock.pass(2000)
  const { factory, shifts } = await openDay()
  expect(backEnd.requests).toEqual([])

  // The back end takes the report, but its answer is lost, so the phone keeps sending it.
  backEnd.network = 'lost answers'
  const reported = shifts.at(0)!
  await factory.save(reported.set({ status: 'OK', notes: 'Two visits more' }))
  await phone.clock.pass(1000)
  expect(backEnd.requests.filter((request) => !request.startsWith('GET'))).toEqual(['POST workshifts'])
  expect(backEnd.shifts.size).toBe(1)
  const [id] = backEnd.shifts.keys()
  const { fetch } = backEnd
  vi.stubGlobal('fetch', (url: string, call: RequestInit) => {
    backEnd.network = call.method === 'GET' ? 'on' : 'lost answers'
    return fetch(url, call)
  })
  await phone.clock.pass(2000)
  expect(shifts.map((one) => [one.id, one.get('notes')])).toEqual([[null, 'Two visits more']])

  vi.stubGlobal('fetch', fetch)
  backEnd.network = 'on'
  await phone.clock.pass(pollCycle)
  await settle()
  expect(shifts.map((one) => [one.id, one.get('notes')])).toEqual([[id, 'Two visits more']])
  expect(await phone.pouchManager.copies('workshifts/')).toHaveLength(1)
})

test('a work shift that got its id between two reports is sent once, with the last report', async () => {
  backEnd.network = 'off'
  const factory = new phone.WorkshiftFactory()
  await factory.save(new phone.WorkShift({ recurrenceInfo, notes: 'first' }))
  await factory.save(new phone.WorkShift({ id: 77, recurrenceInfo, notes: 'second' }))
  await settle()
  backEnd.network = 'on'
  backEnd.requests = []
  await phone.clock.pass(90_000)
  expect(backEnd.requests).toEqual(['PUT workshifts/77'])
  expect(backEnd.shifts.get(77)?.notes).toBe('second')
})

test('a report that is corrected a moment later is still the same one', async () => {
  new phone.WorkShift({ plannedStartTime, recurrenceInfo }).set('notes', null)
  await phone.clock.pass(2000)
  const { factory, shifts } = await openDay()
  // The next regular poll is minutes away.
  backEnd.network = 'off'
  await phone.clock.pass(2000)
  backEnd.network = 'on'
  backEnd.requests = []
  await factory.save(shifts.at(0)!.set({ status: 'OK', notes: 'Long day' }))
  await phone.clock.pass(1000)
  const [id] = backEnd.shifts.keys()
  await phone.clock.pass(3000)
  await settle()
  await factory.save(shifts.at(0)!.set({ notes: 'Long day, 20 km' }))
  await phone.clock.pass(1000)
  const sent = backEnd.requests.filter((request) => !request.startsWith('GET'))
  expect(sent).toEqual(['POST workshifts', `PUT workshifts/${id}`])
})

test('a report stays in the day when the network fails right after it', async () => {
  new phone.WorkShift({ plannedStartTime, recurrenceInfo }).set('notes', null)
  await phone.clock.pass(2000)
  const { factory, shifts } = await openDay()
  const { fetch } = backEnd
  vi.stubGlobal('fetch', (url: string, call: RequestInit) => {
    backEnd.network = /workshifts\/\d+\?/.test(url) ? 'off' : 'on'
    return fetch(url, call)
  })
  await factory.save(shifts.at(0)!.set({ status: 'OK', notes: 'Long day' }))
  await phone.clock.pass(5000)
  await settle()
  expect(shifts.map((one) => one.get('notes'))).toEqual(['Long day'])
  expect(await phone.pouchManager.copies('workshifts/')).toHaveLength(1)

  vi.stubGlobal('fetch', fetch)
  backEnd.network = 'on'
  await phone.clock.pass(pollCycle)
  await settle()
  const [id] = backEnd.shifts.keys()
  expect(shifts.map((one) => one.id)).toEqual([id])
  shifts.at(0)!.set('notes', 'Long day, 20 km')
  await phone.clock.pass(2000)
  expect(await phone.pouchManager.copies('workshifts/')).toHaveLength(1)
})

test('a correction that is sent while the answer with the id is on its way is kept', async () => {
  new phone.WorkShift({ plannedStartTime, recurrenceInfo }).set('notes', null)
  await phone.clock.pass(2000)
  const { factory, shifts } = await openDay()
  const { fetch } = backEnd
  let arrive = () => {}
  vi.stubGlobal('fetch', async (url: string, call: RequestInit) => {
    const answer = await fetch(url, call)
    if (/workshifts\/\d+\?/.test(url)) await new Promise<void>((resolve) => (arrive = resolve))
    return answer
  })
  await factory.save(shifts.at(0)!.set({ status: 'OK', notes: 'Long day' }))
  await phone.clock.pass(3000)
  await factory.save(shifts.at(0)!.set({ notes: 'Long day, 20 km' }))
  await phone.clock.pass(1000)
  backEnd.network = 'off'
  arrive()
  await phone.clock.pass(5000)
  expect(shifts.map((one) => one.get('notes'))).toEqual(['Long day, 20 km'])
  vi.stubGlobal('fetch', fetch)
  backEnd.network = 'on'
  await phone.clock.pass(pollCycle)
  expect(shifts.map((one) => [one.id, one.get('notes')])).toEqual([[70, 'Long day, 20 km']])
})

test('changes on the back end replace a reported work shift', async () => {
  backEnd.report({ id: 77, plannedStartTime, recurrenceInfo, status: 'OK', notes: 'Reported' })
  const { shifts } = await openDay()
  backEnd.report({ id: 77, plannedStartTime, recurrenceInfo, status: 'OK', notes: 'Corrected' })
  await phone.clock.pass(2000)
  await settle()
  expect(shifts.map((one) => one.get('notes'))).toEqual(['Corrected'])
  backEnd.network = 'error object'
  await phone.clock.pass(pollCycle)
  expect(shifts.length).toBe(1)
})

test('a report that a carer has begun stays when the office moves the work shift', async () => {
  backEnd.report({ id: 77, plannedStartTime, recurrenceInfo, status: 'NOT_STARTED', notes: null })
  const { shifts } = await openDay()
  shifts.at(0)!.set('notes', 'Snow')
  const later = plannedStartTime + 3_600_000
  backEnd.report({ id: 77, plannedStartTime: later, recurrenceInfo, status: 'NOT_STARTED', notes: null })
  await phone.clock.pass(2000)
  await settle()
  expect(shifts.map((one) => [one.get('plannedStartTime'), one.get('notes')])).toEqual([[later, 'Snow']])
})

test('an organisation that does not show work shifts does not load them', async () => {
  phone = await startPhone(backEnd)
  const { shifts } = await openDay()
  await phone.clock.pass(pollCycle)
  expect(backEnd.requests).toEqual([])
  expect([shifts.state, shifts._fetchTimestamp]).toEqual(['ready', phone.clock.time - pollCycle])
})
