import { afterEach, expect, test, vi } from 'vitest'
import { TestBackEnd } from './backEnd.fixture'
import { startPhone } from './phone.fixture'

afterEach(() => vi.unstubAllGlobals())

const at = (day: number, hour = 0, minute = 0) => new Date(2027, 2, day, hour, minute).getTime()

test('keeps the days around today, unfinished visits, and the clients of both', async () => {
  const backEnd = new TestBackEnd()
  backEnd.network = 'off'
  const phone = await startPhone(backEnd, { time: at(10, 9) })
  const { cleanupOldVisitData } = await import('./CacheCleaner')
  const store = await phone.pouchManager.getDB()
  const visits: [id: number, start: number | null | undefined, values?: object][] = [
    [1, at(8)],
    [2, at(7, 23, 59)],
    [3, at(11, 23, 59)],
    [4, at(12)],
    [5, null],
    [6, undefined],
    [7, at(5), { status: 'STARTED' }],
    [8, at(5), { additionalNurseActivities: [{ id: 1, status: 'RESTARTED' }] }],
    [9, at(5), { status: 'OK' }],
    [10, at(5), { status: 'OK' }],
  ]
  for (const [id, plannedStartTime, values] of visits) {
    await store.put({ _id: `visits/${id}`, id, client_id: id, plannedStartTime, ...values })
    await store.put({ _id: `clients/${id}`, id })
  }
  await store.put({ _id: 'services/1' })
  await phone.pouchManager.queue.saveMe({ id: 9, url: () => 'visits/9', toJSON: () => ({ id: 9 }) })
  localStorage.setItem('VisitFactory_lastFetchTimes', JSON.stringify({ [at(7)]: 1, [at(8)]: 2, [at(12)]: 3 }))

  await cleanupOldVisitData()
  const left = async (prefix: string) => (await store.withPrefix<{ id: number }>(prefix)).map(({ id }) => id)
  expect(await left('visits/')).toEqual([1, 3, 6, 7, 8, 9])
  expect(await left('clients/')).toEqual([1, 3, 6, 7, 8, 9])
  expect(await left('services/')).toHaveLength(1)
  expect(localStorage.getItem('VisitFactory_lastFetchTimes')).toBe(JSON.stringify({ [at(8)]: 2 }))

  await store.put({ _id: 'visits/2', plannedStartTime: 1 })
  await cleanupOldVisitData()
  expect(await left('visits/')).toHaveLength(7)
  phone.clock.offset -= 3_600_000
  await cleanupOldVisitData()
  expect(await left('visits/')).toHaveLength(6)
})

test('notes that a carer has typed in Friday’s work shift can still be reported on Monday', async () => {
  const backEnd = new TestBackEnd()
  backEnd.network = 'off'
  const phone = await startPhone(backEnd, { time: at(8, 9) })
  const { cleanupOldVisitData } = await import('./CacheCleaner')
  const { WorkShift } = await import('./WorkShift')
  const friday = { plannedStartTime: at(5, 8), plannedEndTime: at(5, 16) }
  const [begun, untouched] = [1, 2].map(
    (recurrenceId) => new WorkShift({ ...friday, recurrenceInfo: { recurrenceId, origSlotStart: at(5, 8) } }),
  )
  phone.pouchManager.cacheMe(untouched!, { fromBackend: true })
  begun!.set({ notes: 'Road closed' })

  await cleanupOldVisitData()
  const store = await phone.pouchManager.getDB()
  expect(await store.withPrefix('workshifts/')).toMatchObject([{ notes: 'Road closed' }])
})
