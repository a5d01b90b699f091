import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isQuotaError } from '../common/errorReports'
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
  phone = await startPhone(backEnd)
})
afterEach(() => vi.unstubAllGlobals())

const restart = async (options = {}) => {
  phone.kill()
  phone = await startPhone(backEnd, { device: phone.device, time: phone.clock.time, ...options })
}
const open = () => new phone.VisitFactory().createAndFetchSingleVisitModel(5)
const notesOf = async () =>
  (await phone.pouchManager.copies<VisitRecord>('visits/')).map(({ notes }) => notes)
const signIn = async (id: number) => {
  phone.handOverTo(id)
  await settle()
}
/** The notes that the app would find after being killed now. */
const notesOnDisk = async () => {
  await restart()
  return notesOf()
}

test('the cache opens for the stored user, however early it is loaded', async () => {
  await restart({ phoneApp: false })
  await open()
  await phone.clock.pass(2000)
  await restart({ phoneApp: false, isCacheEarly: true })
  expect(await notesOf()).toHaveLength(1)
})

test.each([
  ['a pause', 1, 1600, 'note 1'],
  ['constant typing', 8, 0, 'note 5'],
])('notes are on the device soon after %s', async (_, keys, rest, expected) => {
  const visit = await open()
  await phone.clock.pass(2000)
  for (let key = 1; key <= keys; key++) {
    visit.set({ status: 'STARTED', notes: `note ${key}` })
    if (key < keys) await phone.clock.pass(1000)
  }
  await phone.clock.pass(rest)
  expect(await notesOnDisk()).toEqual([expected])
})

test("notes are on the device even if the organisation's own back end sends names that the database refuses", async () => {
  backEnd.plan(5, { _id: 'x', _links: { self: 'visits/5' }, __v: 3 } as object)
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept' })
  await phone.clock.pass(2000)
  expect((await (await phone.pouchManager.getDB()).get<VisitRecord>('visits/5')).notes).toBe('Slept')
  // A save that was stored just before the app was killed.
  backEnd.network = 'off'
  visit.set('notes', 'Slept well')
  await phone.pouchManager.queue.saveMe(visit)
  expect(await notesOnDisk()).toEqual(['Slept well'])
})

test('the last changes survive a reload that could not wait for a write', async () => {
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (event: string, listener: () => void) => {
    if (event === 'pagehide') leaving.push(listener)
  })
  await restart()
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept' })
  await phone.clock.pass(2000)
  visit.set('notes', 'Slept well')
  for (const leave of leaving) leave()
  expect(await notesOnDisk()).toEqual(['Slept well'])

  // They are only restored once, because later changes are newer.
  ;(await open()).set('notes', 'Slept badly')
  await phone.clock.pass(2000)
  expect(await notesOnDisk()).toEqual(['Slept badly'])

  // A save that hadn't reached the queue yet is repeated.
  backEnd.saves = []
  const ended = await open()
  void phone.pouchManager.saveModel(ended.set({ status: 'OK', notes: 'Slept in the end' }))
  for (const leave of leaving) leave()
  expect(await notesOnDisk()).toEqual(['Slept in the end'])
  await phone.clock.pass(90_000)
  expect(backEnd.saves.at(-1)).toEqual({ id: 5, notes: 'Slept in the end' })
  // The next save doesn't report the same changes again.
  await phone.pouchManager.saveModel((await open()).set('notes', 'Slept in the end, ate'))
  await phone.clock.pass(2000)
  expect(backEnd.changes.map(({ before }) => before)).toEqual([{ notes: 'Slept in the end' }])
})

test('the last changes in a closed tab are available in the remaining one', async () => {
  await open()
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (_: string, listener: () => void) => leaving.push(listener))
  const other = await startPhone(backEnd, { device: phone.device, time: phone.clock.time })
  const visit = await new other.VisitFactory().createAndFetchSingleVisitModel(5)
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  leaving[0]!()
  other.kill()
  await phone.pouchManager.flush()
  expect(await notesOf()).toEqual(['Slept well'])
  expect(localStorage.getItem('vl_unwritten')).toBeNull()
})

test('a full device hides nothing from the carer, and unwritten changes are written later', async () => {
  const visit = await open()
  phone.setFull(true)
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(10_000)
  expect((await open()).get('notes')).toBe('Slept well')
  await expect(new phone.VisitFactory().save(visit)).rejects.toSatisfy(isQuotaError)

  // A restart doesn't help: the store can't even be read.
  await restart()
  const again = await open()
  expect(again.get('notes')).toBe('Slept well')
  again.set('notes', 'Slept well, ate little')
  await phone.clock.pass(2000)
  await restart()
  expect((await open()).get('notes')).toBe('Slept well, ate little')
  phone.setFull(false)
  await phone.clock.pass(30_000)
  expect(await notesOnDisk()).toEqual(['Slept well, ate little'])
})

test.each([
  ['another carer', { userId: 8 }],
  ['another organisation', { vlBackend: 'http://other' }],
])('%s on the phone sees nothing, and unfinished documentation goes to its own back end', async (_, next) => {
  localStorage.setItem('vlBackend', 'http://home')
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  backEnd.network = 'off'
  phone.signIn(null)
  phone.vent.fire('logout')
  await settle()
  if ('vlBackend' in next) localStorage.setItem('vlBackend', next.vlBackend)
  phone.signIn('userId' in next ? next.userId : 7)
  // A screen may read before the sign-in is announced.
  expect(await notesOf()).toEqual([])
  phone.vent.fire('login')
  // The previous carer's screen only closes now, and writes its last changes.
  visit.set('notes', 'Too late')
  await phone.clock.pass(10_000)
  expect(await notesOf()).toEqual([])

  localStorage.setItem('vlBackend', 'http://home')
  phone.signIn(7)
  phone.vent.fire('login')
  await settle()
  expect((await open()).toJSON()).toMatchObject({ status: 'STARTED', notes: 'Slept well' })
  backEnd.network = 'on'
  await phone.clock.pass(90_000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well' }])
})

test('nothing is cleared before unfinished documentation is safe', async () => {
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  phone.setFull(true)
  phone.signIn(8)
  phone.vent.fire('login')
  await settle()
  await expect(phone.pouchManager.copies('visits/')).rejects.toThrow('another person')
  phone.setFull(false)
  expect(await notesOf()).toEqual([])
  await phone.clock.pass(90_000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well' }])
})

test('a browser keeps nothing after a sign-out, or after a session that ended while it was closed', async () => {
  await restart({ phoneApp: false })
  ;(await open()).set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  await restart({ phoneApp: false, userId: null })
  await settle()
  expect(await notesOf()).toEqual([])
  phone.signIn(7)
  phone.vent.fire('login')
  await phone.clock.pass(90_000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well' }])
})

test('an answer that arrives while the device can’t be read removes nothing from the screen', async () => {
  backEnd.plan(6, { plannedStartTime })
  const factory = new phone.VisitFactory()
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  phone.setFull(true)
  // A write without enough space closes the store.
  ;(await factory.createAndFetchSingleVisitModel(6)).set('notes', 'Ate little')
  await phone.clock.pass(2000)
  backEnd.plan(5, { description: 'Bring gloves' })
  await factory.refresh(visit)
  expect(visit.attributes).toMatchObject({ notes: 'Slept well', description: 'Bring gloves' })
})

test('a save that was stored just before the app was killed is not replaced by an older copy', async () => {
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept' })
  await phone.clock.pass(2000)
  backEnd.network = 'off'
  visit.set({ status: 'OK', notes: 'Slept well' })
  await phone.pouchManager.queue.saveMe(visit)
  await restart()
  expect((await open()).toJSON()).toMatchObject({ status: 'OK', notes: 'Slept well' })
})

test('notes typed after a full disk has emptied the store are newer than the save that returns', async () => {
  const visit = await open()
  backEnd.network = 'off'
  visit.set({ status: 'STARTED', notes: 'Slept' })
  await new phone.VisitFactory().save(visit)
  await restart()
  const opened = await open()
  const { openMemoryDevice } = await import('./device.fixture')
  phone.breakStore(false)
  const { device } = openMemoryDevice()
  opened.set('notes', 'Slept well')
  await phone.clock.pass(2000)
  await restart({ device })
  expect(await notesOf()).toEqual(['Slept well'])
})

test('notes typed on a full disk that has emptied the store are sent after the next carer has signed in', async () => {
  const visit = await open()
  phone.setFull(true)
  visit.set({ status: 'STARTED', notes: 'Slept well' })
  await phone.clock.pass(2000)
  const { openMemoryDevice } = await import('./device.fixture')
  const { device } = openMemoryDevice()
  await signIn(8)
  await restart({ device, userId: 8 })
  await phone.clock.pass(90_000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well' }])
})

test('an ended visit is never on the device without its save', async () => {
  const visit = await open()
  visit.set({ status: 'STARTED' })
  await phone.clock.pass(2000)
  let store = () => undefined as void
  vi.spyOn(phone.pouchManager.queue, 'saveMe').mockReturnValue(
    new Promise((resolve) => (store = () => resolve('sq_2'))),
  )
  visit.set({ status: 'OK' })
  const saved = phone.pouchManager.saveModel(visit)
  await phone.clock.pass(10_000)
  const store0 = await phone.pouchManager.getDB()
  expect((await store0.get<VisitRecord>('visits/5')).status).toBe('STARTED')
  store()
  await saved
  expect((await store0.get<VisitRecord>('visits/5')).status).toBe('OK')
})

test('fetched data never replaces what the carer records', async () => {
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept' })
  await phone.clock.pass(2000)
  const { pouchManager } = phone
  const fetched = new phone.MobileVisit(backEnd.visits.get(5))
  pouchManager.cacheMe(fetched, { fromBackend: true })
  await phone.clock.pass(2000)
  expect(await notesOf()).toEqual(['Slept'])
  visit.set('notes', 'Slept a little')
  pouchManager.cacheMe(fetched, { fromBackend: true })
  await phone.clock.pass(2000)
  expect(await notesOf()).toEqual(['Slept a little'])

  // The carer goes on while an answer is being written.
  let isFirst = true
  const listed = new phone.MobileVisit({ id: 5 })
  await pouchManager.mergeIn<VisitRecord>(listed, (copy) => {
    if (isFirst) visit.set('notes', 'Slept well')
    isFirst = false
    return { ...copy!, description: 'Bring gloves' }
  })
  expect(listed.toJSON()).toMatchObject({ notes: 'Slept well', description: 'Bring gloves' })

  // The back end has the save now, but didn't when `fetched` was loaded.
  await pouchManager.saveModel(visit.set('status', 'OK'))
  await phone.clock.pass(2000)
  expect(backEnd.saves).toHaveLength(1)
  pouchManager.cacheMe(fetched, { fromBackend: true })
  await phone.clock.pass(2000)
  expect(await notesOf()).toEqual(['Slept well'])
  await phone.clock.pass(2000)
  expect(await notesOnDisk()).toEqual(['Slept well'])
})

test.each([false, true])(
  'a store that has broken down is reopened (if it never answers: %s)',
  async (isSilent) => {
    const visit = await open()
    phone.breakStore(isSilent)
    const saved = new phone.VisitFactory().save(visit.set({ status: 'STARTED', notes: 'Slept well' }))
    await phone.clock.pass(30_000)
    await saved
    expect(await notesOnDisk()).toEqual(['Slept well'])
  },
)

test('notes typed after a save in another tab are newer than that save', async () => {
  const other = await startPhone(backEnd, { device: phone.device, time: phone.clock.time })
  const save = async (tab: TestPhone, notes: string) => {
    const visit = await new tab.VisitFactory().createAndFetchSingleVisitModel(5)
    return new tab.VisitFactory().save(visit.set({ status: 'STARTED', notes }))
  }
  await open()
  backEnd.network = 'off'
  await save(phone, 'one')
  await save(other, 'two')
  ;(await open()).set('notes', 'three')
  await phone.pouchManager.flush()
  other.kill()
  expect(await notesOnDisk()).toEqual(['three'])
})

test('a save that is still being stored when the page is hidden is repeated, however much time passes', async () => {
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (_: string, listener: () => void) => leaving.push(listener))
  await restart()
  const visit = await open()
  vi.spyOn(phone.pouchManager.queue, 'saveMe').mockReturnValue(new Promise(() => undefined))
  void phone.pouchManager.saveModel(visit.set({ status: 'OK', notes: 'Slept well' }))
  leaving[0]!()
  await phone.clock.pass(5000)
  expect(await notesOnDisk()).toEqual(['Slept well'])
  await phone.clock.pass(90_000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well' }])
})

test('after a restart, a copy that could not be written is not older than the back end’s version', async () => {
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Slept' })
  await phone.clock.pass(2000)
  vi.spyOn(await phone.pouchManager.getDB(), 'put').mockRejectedValue(new Error('Broken'))
  await phone.pouchManager.saveModel(visit.set({ status: 'OK', notes: 'Slept well' }))
  await phone.clock.pass(2000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept well' }])
  expect(await notesOnDisk()).toEqual(['Slept well'])
})

test('a visit that is open in two tabs keeps what is recorded in either', async () => {
  const first = await open()
  const other = await startPhone(backEnd, { device: phone.device, time: phone.clock.time })
  const second = await new other.VisitFactory().createAndFetchSingleVisitModel(5)
  second.set({ status: 'STARTED', actualHourNotes: 'Came late' })
  other.vent.fire('global:blur')
  await new phone.VisitFactory().catchUp(first)
  first.set('notes', 'Slept well')
  await phone.clock.pass(2000)
  const [copy] = await phone.pouchManager.copies('visits/')
  expect(copy).toMatchObject({ status: 'STARTED', notes: 'Slept well', actualHourNotes: 'Came late' })

  // The carer doesn't wait for an answer.
  await phone.pouchManager.removeFromCache(first)
  backEnd.network = 'slow'
  const caughtUp = new phone.VisitFactory().catchUp(first)
  await settle()
  first.set('notes', 'Slept well, ate little')
  for (const arrive of backEnd.held) arrive()
  await caughtUp
  expect(first.get('notes')).toBe('Slept well, ate little')
})

test('the next carer of a visit continues with documentation that the back end does not have yet', async () => {
  backEnd.network = 'saves refused'
  await phone.pouchManager.saveModel((await open()).set({ status: 'STARTED', notes: 'Slept well' }))
  await signIn(8)
  expect((await open()).get('notes')).toBe('Slept well')
})

test('only an additional carer’s own part of a visit is sent', async () => {
  const parts = (status: string) =>
    [{ id: 3, nurseId: 7, visitId: 5, status }] as VisitRecord['additionalNurseActivities']
  backEnd.plan(5, {
    nurse_id: 9,
    status: 'STARTED',
    notes: 'Slept',
    additionalNurseActivities: parts('NOT_STARTED'),
  })
  const visit = await open()
  visit.set('additionalNurseActivities', parts('STARTED'))
  await phone.clock.pass(2000)
  await signIn(8)
  await phone.clock.pass(90_000)
  expect(backEnd.requests.filter((request) => request.startsWith('PUT'))).toEqual([
    'PUT api/v1/additionalNurseActivity/3',
  ])
})

test('a screen of the previous organisation saves to that organisation', async () => {
  localStorage.setItem('vlBackend', 'http://home')
  const visit = await open()
  localStorage.setItem('vlBackend', 'http://other')
  await signIn(7)
  await phone.pouchManager.saveModel(visit.set({ status: 'OK' }))
  expect((await phone.pouchManager.queue.queuedSaves()).size).toBe(0)
  localStorage.setItem('vlBackend', 'http://home')
  expect((await phone.pouchManager.queue.queuedSaves()).size).toBe(1)
})

test('right after the start, the app knows that the cache is another person’s', async () => {
  await open()
  await restart({ userId: null })
  phone.signIn(8)
  const { reqres } = await import('../common/events')
  expect(await reqres.request('cache:isForeign')).toBe(true)
})

test('a change of carer sends unsaved changes, and does not repeat saved ones', async () => {
  const { pouchManager } = phone
  await pouchManager.saveModel((await open()).set({ status: 'STARTED', notes: 'Slept' }))
  await phone.clock.pass(1000)
  await signIn(8)
  await phone.clock.pass(90_000)
  expect(backEnd.saves).toEqual([{ id: 5, notes: 'Slept' }])

  await signIn(7)
  const visit = await open()
  const saved = pouchManager.saveModel(visit.set('notes', 'Slept well'))
  visit.set('notes', 'Slept well, ate little')
  await saved
  await signIn(8)
  await phone.clock.pass(90_000)
  expect(backEnd.saves.at(-1)).toEqual({ id: 5, notes: 'Slept well, ate little' })
})

test('a hidden tab whose store answers late does not overwrite newer changes from another tab', async () => {
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (_: string, listener: () => void) => leaving.push(listener))
  await restart()
  const visit = await open()
  phone.breakStore(true)
  visit.set({ status: 'STARTED', notes: 'Slept' })
  leaving[0]!()
  const other = await startPhone(backEnd, { device: phone.device, time: phone.clock.time })
  const same = await new other.VisitFactory().createAndFetchSingleVisitModel(5)
  expect(same.get('notes')).toBe('Slept')
  same.set('notes', 'Slept well')
  await other.clock.pass(2000)
  await phone.clock.pass(30_000)
  expect(await notesOnDisk()).toEqual(['Slept well'])
})

test('changes that a page has left in local storage never overwrite newer ones', async () => {
  const leaving: (() => void)[] = []
  vi.stubGlobal('addEventListener', (_: string, listener: () => void) => leaving.push(listener))
  await restart()
  const visit = await open()
  void phone.pouchManager.saveModel(visit.set({ status: 'STARTED', notes: 'Slept' }))
  leaving[0]!()
  const left = localStorage.getItem('vl_unwritten')!
  await phone.clock.pass(2000)
  expect(localStorage.getItem('vl_unwritten')).toBeNull()
  await phone.pouchManager.saveModel(visit.set({ status: 'OK', notes: 'Slept well' }))
  await phone.clock.pass(2000)

  // If a browser is killed, the last seconds of local storage are lost.
  localStorage.setItem('vl_unwritten', left)
  expect(await notesOnDisk()).toEqual(['Slept well'])
  await phone.clock.pass(90_000)
  expect(backEnd.saves.map(({ notes }) => notes)).toEqual(['Slept', 'Slept well'])
})

test('a save reports the former values of the fields that it and the waiting saves before it have changed', async () => {
  backEnd.plan(5, { plannedStartTime, notes: 'Called' })
  const visit = await open()
  visit.set({ status: 'STARTED', notes: 'Called\nSlept' })
  await phone.clock.pass(2000)
  await restart()
  backEnd.network = 'lost answers'
  const again = await open()
  again.set('notes', 'Called\nSlept well')
  const madeAt = [phone.clock.time]
  await phone.pouchManager.saveModel(again)
  await phone.clock.pass(1000)
  await restart()
  const last = await open()
  const value = { id: null, visitId: 5, serviceElementId: 12, value: 70, timestamp: 1 }
  madeAt.push(phone.clock.time)
  await phone.pouchManager.saveModel(last.set({ status: 'OK', serviceValues: [value] }))
  backEnd.network = 'on'
  await phone.clock.pass(100_000)
  // Each change has its own time, however late it arrives.
  expect(backEnd.changes.map(({ at }) => at)).toEqual(madeAt)
  expect(backEnd.changes.map(({ before }) => before)).toEqual([
    { status: 'NOT_STARTED', notes: 'Called' },
    { status: 'STARTED', serviceValues: [{ ...value, visitId: null, value: null, timestamp: null }] },
  ])
})

test('a back end that might refuse unknown fields only gets the visit itself', async () => {
  await restart({ properties: { knowsContract: 'false' } })
  await phone.pouchManager.saveModel((await open()).set({ status: 'OK', notes: 'Slept' }))
  await phone.clock.pass(1000)
  expect([backEnd.saves, backEnd.changes]).toEqual([[{ id: 5, notes: 'Slept' }], []])
})
