import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TIME_HOUR } from '../common/constants'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { TestBackEnd } from './backEnd.fixture'
import { settle } from './device.fixture'
import { startPhone, type TestPhone } from './phone.fixture'

const plannedStartTime = new Date(2027, 0, 4, 10).getTime()
let backEnd: TestBackEnd
let phone: TestPhone

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  backEnd = new TestBackEnd()
  backEnd.plan(5, { plannedStartTime })
  phone = await startPhone(backEnd, { time: plannedStartTime })
})
afterEach(() => vi.unstubAllGlobals())

async function restart(options = {}) {
  phone.kill()
  phone = await startPhone(backEnd, { device: phone.device, time: phone.clock.time, ...options })
}
const openVisit = () => new phone.VisitFactory().createAndFetchSingleVisitModel(5)
const storedNotes = async () =>
  (await phone.pouchManager.copies<VisitRecord>('visits/')).map(({ notes }) => notes)

async function handOverTo(carer: number) {
  phone.handOverTo(carer)
  await settle()
}

test("an answer that arrives during a hand-over doesn't reach the next carer's day", async () => {
  const listed = new phone.MobileVisit({ id: 5 })
  const merging = phone.pouchManager.mergeIn<VisitRecord>(listed, () => backEnd.visits.get(5)!)
  await handOverTo(8)
  await merging
  await phone.clock.pass(2000)
  expect(await storedNotes()).toEqual([])
})

test("an earlier carer's removal leaves the next carer's copy alone", async () => {
  const earlier = await openVisit()
  await phone.clock.pass(2000)
  await handOverTo(8)
  await openVisit()
  await phone.clock.pass(2000)
  expect(await phone.pouchManager.removeFromCache(earlier)).toBe(false)
  expect(await storedNotes()).toHaveLength(1)
})

test('a phone that was killed before it had stored the next carer asks for the PIN', async () => {
  await handOverTo(8)
  await restart({ userId: 8 })
  await settle()
  expect(phone.lockRequests()).toBe(0)
  await restart({ userId: 7 })
  await settle()
  expect(phone.lockRequests()).toBe(1)
})

test.each([
  ['are joined with the new ones', false],
  ['are joined with the new ones of a page that was closed in between', true],
])('notes that could not be read after a restart %s', async (_, isClosed) => {
  const visit = await openVisit()
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (_event: string, listener: () => void) => leaving.push(listener))
  phone.setFull(true)
  await restart()
  const again = await openVisit()
  expect([again.get('notes'), phone.pouchManager.isUnread(again)]).toEqual([null, true])
  again.set({ notes: 'Ate little' })
  await phone.clock.pass(2000)
  if (isClosed) leaving[0]!()
  phone.setFull(false)
  if (isClosed) await restart()
  await phone.clock.pass(31_000)
  expect(await storedNotes()).toEqual(['Slept well\nAte little'])
  const open = isClosed ? await openVisit() : again
  expect([open.get('status'), phone.pouchManager.isUnread(open)]).toEqual(['STARTED', false])
})

test('a save that was interrupted while earlier notes could not be read includes them', async () => {
  const visit = await openVisit()
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (_event: string, listener: () => void) => leaving.push(listener))
  await restart()
  phone.breakStore(true, Infinity)
  const opening = openVisit()
  await phone.clock.pass(60_000)
  const again = await opening
  void phone.pouchManager.saveModel(again.set({ status: 'OK', notes: 'Ate little' }))
  await phone.clock.pass(1000)
  leaving[0]!()
  await restart()
  await phone.clock.pass(2000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well\nAte little' }])
  expect(await storedNotes()).toEqual(['Slept well\nAte little'])
})

test('the day comes from the back end if the database never answers', async () => {
  await restart()
  phone.breakStore(true, Infinity)
  const list = new phone.VisitFactory().createNurseRangeCollection(
    7,
    plannedStartTime - TIME_HOUR,
    plannedStartTime + TIME_HOUR,
  )
  for (let second = 0; second < 30 && list.state === 'loading'; second++) await phone.clock.pass(1000)
  expect([list.state, list.length]).toEqual(['ready', 1])
  let isOpen = false
  void openVisit().then(() => (isOpen = true))
  await phone.clock.pass(3000)
  expect(isOpen).toBe(true)
})

/** Signs in the next carer in another tab, while the day of carer 7 stays open in this one. */
async function signInBeside(userId: number) {
  const earlier = phone
  new earlier.VisitFactory().createNurseRangeCollection(
    7,
    plannedStartTime - TIME_HOUR,
    plannedStartTime + TIME_HOUR,
  )
  await earlier.clock.pass(2000)
  phone = await startPhone(backEnd, { device: earlier.device, time: earlier.clock.time, userId })
  return earlier
}

test('a tab of the previous carer, who helps on the visit, does not touch what the next carer records', async () => {
  backEnd.plan(5, { nurse_id: 8, additionalUsers: [7] })
  const earlier = await signInBeside(8)
  const visit = await openVisit()
  await phone.pouchManager.saveModel(visit.set({ status: 'STARTED' }))
  await phone.clock.pass(1000)
  visit.set({ notes: 'Slept well' })
  await phone.clock.pass(2000)
  await earlier.clock.pass(30_000)
  expect(await storedNotes()).toEqual(['Slept well'])

  await handOverTo(9)
  await phone.clock.pass(1000)
  expect(backEnd.saves.at(-1)).toEqual({ id: 5, notes: 'Slept well' })
  await handOverTo(8)
  expect((await openVisit()).get('notes')).toBe('Slept well')
})

test('a carer keeps what they record after another one has signed in beside their locked tab', async () => {
  const earlier = await signInBeside(8)
  await phone.clock.pass(2000)
  phone = earlier
  phone.signIn(7)
  phone.vent.fire('login:onlineRestored')
  await settle()
  const visit = await openVisit()
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  // The other tab follows.
  phone = await startPhone(backEnd, { device: earlier.device, time: earlier.clock.time })
  await settle()
  expect(await storedNotes()).toEqual(['Slept well'])
})

test("data that the previous carer's tab has fetched but not yet written stays out of the next carer's cache", async () => {
  await openVisit()
  const earlier = phone
  phone = await startPhone(backEnd, { device: earlier.device, time: earlier.clock.time, userId: 8 })
  await settle()
  await earlier.clock.pass(60_000)
  expect(await storedNotes()).toEqual([])
})

test("a tab of the previous carer doesn't bring their visits into the next carer's day", async () => {
  const earlier = await signInBeside(8)
  expect(await storedNotes()).toEqual([])
  backEnd.plan(5, { status: 'STARTED', notes: 'Slept well' })
  await earlier.clock.pass(30_000)
  expect(await storedNotes()).toEqual([])
})

test('a visit that the previous carer had begun starts afresh for the next carer after it was given to them', async () => {
  const visit = await openVisit()
  backEnd.network = 'saves refused'
  visit.set({ status: 'STARTED', actualStartTime: plannedStartTime, notes: 'Slept well' })
  await phone.pouchManager.saveModel(visit)
  backEnd.plan(5, { nurse_id: 8 })
  await handOverTo(8)
  const next = await openVisit()
  await new phone.VisitFactory().refresh(next)
  expect(next.toJSON()).toMatchObject({ nurse_id: 8, status: 'NOT_STARTED', actualStartTime: null })

  next.set({ status: 'STARTED', notes: 'Slept well\nAte little' })
  await phone.pouchManager.saveModel(next)
  backEnd.network = 'on'
  await phone.clock.pass(100_000)
  // Each carer has their own save, which says when they were there.
  expect(backEnd.saves.map(({ notes }) => notes)).toEqual(['Slept well', 'Slept well\nAte little'])
})
