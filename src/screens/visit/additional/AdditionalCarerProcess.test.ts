import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { AdditionalNurseActivityRecord } from '../../../model/visit/VisitRecord'
import { TestBackEnd } from '../../../offline/backEnd.fixture'
import { settle } from '../../../offline/device.fixture'
import { startPhone, type TestPhone } from '../../../offline/phone.fixture'

const minutes = (count: number) => count * 60_000
const plannedStartTime = new Date(2027, 0, 4, 10).getTime()
const part: AdditionalNurseActivityRecord = {
  id: 5001,
  nurseId: 7,
  visitId: 5,
  status: 'NOT_STARTED',
  startTime: null,
  endTime: null,
  billedTime: null,
  revisionUserId: null,
  revisionTimestamp: null,
  isDeleted: false,
}
/** The main carer is at work, and has paused. */
const visit = { status: 'STARTED', actualStartTime: plannedStartTime, duration: minutes(90) } as const

let backEnd: TestBackEnd
let phone: TestPhone
let navigate: ReturnType<typeof vi.fn<() => void>>

async function start(device?: string) {
  const properties = { visitPausingEnabled: 'true' }
  phone = await startPhone(backEnd, { time: phone?.clock.time ?? plannedStartTime, properties, device })
  navigate = vi.fn<() => void>()
  Object.assign((await import('../../../common/vl')).vl, { router: { navigate } })
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  backEnd = new TestBackEnd()
  backEnd.plan(5, {
    ...visit,
    plannedStartTime,
    plannedEndTime: plannedStartTime + minutes(60),
    nurse_id: 8,
    additionalUsers: [7],
    additionalNurseActivities: [part],
    taskType: { type: 'CARER_TASK', taskName: 'Team meeting', visitPlannedLocation: null },
  })
  phone = undefined as never
  await start()
})
afterEach(() => vi.unstubAllGlobals())

async function open() {
  const { AdditionalCarerProcess } = await import('./AdditionalCarerProcess')
  const process = new AdditionalCarerProcess(5)
  process.open()
  await settle()
  await phone.clock.pass(500)
  return process
}
const turnCount = async (process: Awaited<ReturnType<typeof open>>, how: 'pause' | 'resume') =>
  process.setTimes((await import('../reportedTimes'))[how](process.times))
const queued = async () =>
  [...(await phone.pouchManager.queue.queuedSaves()).values()].map(({ url, data }) => ({ url, data }))

test('an additional carer reports only their own part, without its pauses, even across a restart', async () => {
  backEnd.requests = []
  let process = await open()
  backEnd.network = 'off'
  await phone.press(process)
  expect(process.processText).toBe('functions.end and save')
  await phone.clock.pass(minutes(20) - 1500)
  await turnCount(process, 'pause')

  phone.kill()
  await start(phone.device)
  await phone.clock.pass(minutes(30))
  process = await open()
  await turnCount(process, 'resume')
  await phone.clock.pass(minutes(10) - 500)
  await phone.press(process)
  expect(navigate).toHaveBeenCalledWith('#', { trigger: true })
  const url = 'api/v1/additionalNurseActivity/5001'
  const endTime = plannedStartTime + minutes(31)
  expect(await queued()).toEqual([
    { url, data: { ...part, status: 'OK', startTime: plannedStartTime, endTime } },
  ])

  // The phone has stored it already, even if the app is killed at this moment.
  phone.kill()
  await start(phone.device)
  process = await open()
  expect(process.processText).toBe('visits.edit visit')
  expect(process.visit!.attributes).toMatchObject(visit)
  expect(process.visit!.get('resumedAt')).toBeFalsy()
})

test('a part that the device cannot save does not look started or done', async () => {
  const process = await open()
  phone.setFull(true)
  await phone.press(process)
  expect(process.activity!.toJSON()).toEqual(part)
  expect(process.times.duration).toBeUndefined()
  expect([process.state, process.failure]).toEqual(['ready', expect.stringContaining('Save failed')])
  phone.setFull(false)
  await phone.press(process)
  await phone.clock.pass(minutes(10))
  phone.setFull(true)
  await phone.press(process)
  expect(process.activity!.toJSON()).toMatchObject({ status: 'STARTED', endTime: null })
  expect(process.times.resumedAt).toBeTruthy()
  expect(navigate).not.toHaveBeenCalled()
})

test('a carer who was there when the visit was cancelled reports the end', async () => {
  const process = await open()
  await phone.press(process)
  backEnd.plan(5, { status: 'CANCELLED' })
  await phone.clock.pass(minutes(20))
  expect(process.visit!.get('status')).toBe('CANCELLED')
  backEnd.network = 'off'
  await phone.press(process)
  expect(await queued()).toMatchObject([{ data: { status: 'OK', endTime: plannedStartTime + minutes(21) } }])
})

test('a carer who becomes the main carer meanwhile continues as such', async () => {
  const process = await open()
  await phone.press(process)
  backEnd.plan(5, { nurse_id: 7, additionalUsers: [], additionalNurseActivities: [], status: 'NOT_STARTED' })
  await phone.clock.pass(minutes(4))
  expect(navigate).toHaveBeenCalledWith('#visit/5', { trigger: true, replace: true })
  const { VisitProcess } = await import('../VisitProcess')
  const next = new VisitProcess(5)
  next.open()
  await phone.clock.pass(500)
  expect(next.processText).toBe('functions.end and save')
})

test.each([
  ['cancelled', { status: 'CANCELLED' }],
  ['without this carer', { additionalNurseActivities: [] }],
] as const)('a visit that is %s cannot be started', async (_case, values) => {
  backEnd.plan(5, values as never)
  const process = await open()
  expect(process.processText).toBeNull()
  await phone.press(process)
  expect(await queued()).toEqual([])
})
