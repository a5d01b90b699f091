import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { NurseCollection } from '../user/NurseCollection'
import { WorkSlot } from './WorkSlot'
import { WorkSlotCollection } from './WorkSlotCollection'

const at = (hour: number, minute = 0) => new Date(2024, 2, 5, hour, minute).getTime()

beforeEach(() => setTenantSettings({}))
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['long enough', { workSlotMinDurationHoursForLunchBreak: '8', defaultLunchbreakDuration: '30' }, 30],
  ['too short', { workSlotMinDurationHoursForLunchBreak: '9' }, undefined],
  ['without any limit', {}, null],
])('the lunch window of a slot that is %s', (_, properties, durationMin) => {
  setTenantSettings({ properties })
  const slot = new WorkSlot({ slotStartTime: at(8), slotEndTime: at(16) })
  const window = durationMin === undefined ? null : { startTime: at(11), endTime: at(13), durationMin }
  expect(slot.getLunchBreakInfo()).toEqual(window)
})

test('a recurring slot begins on the day of its first occurrence', () => {
  expect(new WorkSlot({ slotStartTime: at(14, 30), frequency: 'weeks: 1' }).get('seriesStartTime')).toBe(
    at(0),
  )
  expect(new WorkSlot({ slotStartTime: at(14, 30) }).get('seriesStartTime')).toBeNull()
})

test('a new slot takes its id from an answer that is only the id', async () => {
  vi.stubGlobal('fetch', async () => new Response('81'))
  const slot = await new WorkSlot({ slotStartTime: at(8), slotEndTime: at(16) }).save()
  expect([slot.url(), slot.getStartTime()]).toEqual(['workslots/81', at(8)])
})

test('slots are sorted by carer as soon as the carers are loaded', () => {
  const carers = new NurseCollection()
  Object.assign(vl, { nurseCollection: carers })
  const slots = new WorkSlotCollection(
    [
      { id: 1, nurseId: 11 },
      { id: 2, nurseId: 10 },
      { id: 3, nurseId: 99 },
    ],
    { startTime: at(0), endTime: at(24) },
  )
  carers.add([
    { id: 10, lastname: 'Aalto' },
    { id: 11, lastname: 'Virtanen' },
  ])
  expect(slots.map(({ id }) => id)).toEqual([2, 1, 3])
})

test('a list of slots that nobody uses any more leaves the memory', async () => {
  Object.assign(vl, { nurseCollection: new NurseCollection([{ id: 10 }]) })
  const slots = new WeakRef(new WorkSlotCollection([], { startTime: at(0), endTime: at(24) }))
  setFlagsFromString('--expose-gc')
  const collectGarbage = runInNewContext('gc') as () => void
  await new Promise((resolve) => setTimeout(resolve))
  collectGarbage()
  expect(slots.deref()).toBeUndefined()
})
