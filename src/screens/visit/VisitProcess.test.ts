import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { TestBackEnd } from '../../offline/backEnd.fixture'
import { settle } from '../../offline/device.fixture'
import { startPhone, type TestPhone } from '../../offline/phone.fixture'
import type { Dose } from '../../ui/medicine'

const plannedStartTime = new Date(2027, 0, 4, 10).getTime()
const task = { type: 'CARER_TASK', taskName: 'Team meeting', visitPlannedLocation: null } as const

let backEnd: TestBackEnd
let phone: TestPhone
let navigate: ReturnType<typeof vi.fn<() => void>>

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  backEnd = new TestBackEnd()
  backEnd.plan(5, { plannedStartTime, plannedEndTime: plannedStartTime + TIME_HOUR, taskType: task })
  phone = await startPhone(backEnd, { time: plannedStartTime + 30_500 })
  navigate = vi.fn<() => void>()
  const { vl } = await import('../../common/vl')
  Object.assign(vl, { router: { navigate } })
})
afterEach(() => vi.unstubAllGlobals())

async function open() {
  const { VisitProcess } = await import('./VisitProcess')
  const process = new VisitProcess(5)
  process.open()
  await settle()
  await phone.clock.pass(500)
  return process
}

const copy = async () => (await phone.pouchManager.copies<VisitRecord>('visits/'))[0]!
const saved = () => backEnd.visits.get(5)!

test('a visit is started, documented, ended, and opened again', async () => {
  const process = await open()
  await phone.press(process)
  expect(process.visit!.attributes).toMatchObject({
    status: 'STARTED',
    actualStartTime: plannedStartTime + 60_000,
    userStartTime: plannedStartTime + 31_000,
  })
  process.setNotes('Slept well')
  process.setNotifyManager(true)
  await phone.clock.pass(TIME_HOUR)
  backEnd.network = 'off'
  await phone.press(process)
  expect(navigate).toHaveBeenCalledWith('#', { trigger: true })
  expect(await copy()).toMatchObject({ status: 'OK', notes: 'Slept well', notify: false })
  backEnd.network = 'on'
  await phone.clock.pass(90_000)
  expect(saved()).toMatchObject({
    status: 'OK',
    notes: 'Slept well',
    actualEndTime: plannedStartTime + TIME_HOUR + 60_000,
  })

  const again = await open()
  const { actualStartTime, actualEndTime, userStartTime } = again.visit!.attributes
  await phone.press(again)
  expect(again.visit!.get('status')).toBe('RESTARTED')
  await phone.press(again)
  expect(again.visit!.attributes).toMatchObject({
    status: 'OK',
    actualStartTime,
    actualEndTime,
    userStartTime,
  })
})

test.each([
  ['counts for today when its carer starts it today', 4 * TIME_MINUTE, 0],
  ['counts for tomorrow when its carer starts it then', TIME_DAY, TIME_DAY],
])('an open visit that the office moves to tomorrow %s', async (_case, wait, later) => {
  const process = await open()
  const times = (moved: number) => ({
    plannedStartTime: plannedStartTime + moved,
    plannedEndTime: plannedStartTime + moved + TIME_HOUR,
  })
  backEnd.plan(5, times(TIME_DAY))
  await phone.clock.pass(wait)
  expect(process.visit!.attributes).toMatchObject(times(TIME_DAY))
  await phone.press(process)
  const actualStartTime = plannedStartTime + wait + TIME_MINUTE
  expect(await copy()).toMatchObject({ status: 'STARTED', ...times(later), actualStartTime })
})

test('a double tap starts a visit once, and does not end it', async () => {
  const process = await open()
  const taps = [process.processVisit()]
  await settle()
  taps.push(process.processVisit())
  await phone.clock.pass(1000)
  await Promise.all(taps)
  expect(process.visit!.get('status')).toBe('STARTED')
  expect(backEnd.saves).toHaveLength(1)
})

test('a visit that the device cannot save does not look started or done', async () => {
  const process = await open()
  phone.setFull(true)
  await phone.press(process)
  expect(process.visit!.attributes).toMatchObject({ status: 'NOT_STARTED', actualStartTime: null })
  expect([process.state, process.failure]).toEqual(['ready', expect.stringContaining('Save failed')])
  phone.setFull(false)
  await phone.press(process)
  await phone.clock.pass(TIME_HOUR)
  phone.setFull(true)
  process.setNotes('Slept well')
  await phone.press(process)
  expect(process.visit!.attributes).toMatchObject({
    status: 'STARTED',
    actualEndTime: null,
    notes: 'Slept well',
  })
  expect(navigate).not.toHaveBeenCalled()
})

test('refuses an end that is not after the start', async () => {
  const process = await open()
  await phone.press(process)
  await phone.clock.pass(TIME_HOUR)
  process.setTimes({ actualStartTime: plannedStartTime, actualEndTime: plannedStartTime })
  const { regions } = await import('../../ui/regions')
  const done = process.processVisit()
  await settle()
  // The question about a short visit comes first.
  const question = regions.modals[0]!.view as {
    props: { onAction: () => Promise<unknown>; onClose: () => void }
  }
  await question.props.onAction()
  question.props.onClose()
  await done
  expect(process.visit!.get('status')).toBe('STARTED')
  expect(backEnd.saves).toHaveLength(1)
})

test.each([
  ['that was forgotten open', () => phone.clock.pass(10 * TIME_HOUR)],
  ['during which a wrong clock was set back', () => void (phone.clock.time -= TIME_HOUR)],
])('a visit %s does not end without a question about its long duration', async (_which, wait) => {
  const process = await open()
  await phone.press(process)
  await wait()
  const { regions } = await import('../../ui/regions')
  const done = process.processVisit()
  await settle()
  const question = regions.modals[0]!.view as { props: { title: string; onClose: () => void } }
  expect(question.props.title).toBe('Confirm long duration')
  question.props.onClose()
  await done
  expect(process.visit!.attributes).toMatchObject({ status: 'STARTED', actualEndTime: null })
})

test("a visit can be documented even if its client's record is not on the phone", async () => {
  backEnd.plan(5, { taskType: { type: 'VISIT' } as never, client_id: 9 })
  const process = await open()
  expect(process.state).toBe('ready')
  await phone.press(process)
  process.setNotes('Slept well')
  expect(process.visit!.attributes).toMatchObject({ status: 'STARTED', notes: 'Slept well' })
})

test('cancelling a visit stops its count, and un-cancelling it removes the whole cancellation', async () => {
  const properties = { visitCancellingEnabled: 'true', visitPausingEnabled: 'true' }
  phone = await startPhone(backEnd, { time: plannedStartTime, properties })
  Object.assign((await import('../../common/vl')).vl, { router: { navigate } })
  backEnd.plan(5, { taskType: { ...task, type: 'CLIENT_VISIT' }, client_id: 9 })
  const process = await open()
  const { visit } = process
  const act = async (doing: Promise<void>) => {
    await settle()
    await phone.clock.pass(1000)
    await doing
  }
  await phone.press(process)
  await phone.clock.pass(10 * 60_000)
  const cancel = () => act(process.cancelVisit('CLIENT_NOT_PRESENT', 'Nobody opened'))
  process.toggleVisitCancellation()
  await phone.press(process)
  expect(visit!.get('status')).toBe('STARTED')

  phone.setFull(true)
  await cancel()
  expect(visit!.attributes).toMatchObject({ status: 'STARTED', resumedAt: plannedStartTime })
  expect([visit!.getCancellationReason(), process.isCancelling]).toEqual([null, true])
  expect(process.failure).toContain('Save failed')
  phone.setFull(false)

  const sent = async () => {
    const [entry] = (await phone.pouchManager.queue.queuedSaves()).values()
    return entry!.data
  }
  backEnd.network = 'off'
  await cancel()
  expect(await sent()).toMatchObject({
    status: 'CANCELLED',
    notify: true,
    cancellation: { cancellationReason: 'CLIENT_NOT_PRESENT', cancellationNotes: 'Nobody opened' },
    duration: 11 * 60_000,
    resumedAt: null,
  })
  await phone.clock.pass(TIME_HOUR)
  await act(process.uncancelVisit())
  const none = { cancellationReason: null, cancellationNotes: null }
  expect(await sent()).toMatchObject({ status: 'NOT_STARTED', notify: true, cancellation: none })
  await phone.press(process)
  expect(visit!.attributes).toMatchObject({ status: 'STARTED', duration: 11 * 60_000, notify: false })
})

test('what a carer has entered to cancel a visit survives a reload, until the visit is cancelled', async () => {
  backEnd.plan(5, { taskType: { ...task, type: 'CLIENT_VISIT' }, client_id: 9 })
  const draft = { reason: 'OTHER', notes: 'In hospital, says her daughter' } as const
  ;(await open()).setCancellationDraft(draft)
  const properties = { visitCancellingEnabled: 'true' }
  phone = await startPhone(backEnd, { device: phone.device, time: phone.clock.time, properties })
  const process = await open()
  expect(process.cancellationDraft).toEqual(draft)
  const cancelled = process.cancelVisit(draft.reason, draft.notes)
  await settle()
  await phone.clock.pass(1000)
  await cancelled
  expect((await open()).cancellationDraft.notes).toBe('')
})

test('a dose marked on a visit under way is sent at once, and those of colleagues show here', async () => {
  const { MedicineMarks } = await import('./medicines/medicineMarks')
  const process = await open()
  const marks = () =>
    saved().serviceValues!.flatMap(({ value }) => JSON.parse(value as string) as { medicineId: number }[])
  await phone.press(process)
  const dose = { medicine: { id: 1, name: 'Warfarin' }, slot: 'morning' } as unknown as Dose
  new MedicineMarks(process.visit!, 15).setGiven(dose)
  await settle()
  await phone.clock.pass(1000)
  expect(marks()).toMatchObject([{ medicineId: 1 }])
  expect(backEnd.saves).toHaveLength(2)

  const { serviceValues } = saved()
  const others = [...marks(), { medicineId: 2, nurseId: 8, type: 'NIGHT' }]
  backEnd.plan(5, { serviceValues: [{ ...serviceValues![0]!, value: JSON.stringify(others) }] })
  process.setNotes('Slept well')
  await phone.clock.pass(4 * 60_000)
  expect(process.visit!.get('notes')).toBe('Slept well')
  const [list] = process.visit!.getServiceValuesForElementId(15)
  expect(list!.getGivenMedicines().toJSON()).toMatchObject([{ medicineId: 1 }, { medicineId: 2, nurseId: 8 }])
  expect(backEnd.saves).toHaveLength(2)
})

test('a dose that the office changes reaches the open visit', async () => {
  backEnd.plan(5, { taskType: { ...task, type: 'CLIENT_VISIT' }, client_id: 12 })
  let evening = 1.25
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) =>
    url.includes('/clients/12')
      ? Response.json({ id: 12, medicines: [{ id: 7, evening }] })
      : backEnd.fetch(url, init),
  )
  const process = await open()
  expect(process.client!.get('medicines')).toMatchObject([{ evening: 1.25 }])
  evening = 0.5
  await phone.clock.pass(4 * 60_000)
  expect(process.client!.get('medicines')).toMatchObject([{ evening: 0.5 }])
})
