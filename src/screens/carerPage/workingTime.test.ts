import { beforeAll, expect, it } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { getChanges, isComplete, newWorkingTime, readWorkingTime, writeWorkingTime } from './workingTime'

// The clocks go forward on 29 March 2026.
beforeAll(() => void (process.env.TZ = 'Europe/Helsinki'))

const instant = (text: string) => new Date(text.replace(' ', 'T')).getTime()

it('ends a night shift at the planned time of the next day, even if the clocks change', () => {
  const night = { ...newWorkingTime('2026-03-28'), start: '22:00', end: '07:00' }
  expect(writeWorkingTime(night)).toMatchObject({
    slotStartTime: instant('2026-03-28 22:00'),
    slotEndTime: instant('2026-03-29 07:00'),
    frequency: null,
  })
})

it('reads back what it has written, including the last day of the repetition', () => {
  const time = {
    ...newWorkingTime('2026-03-23'),
    repeats: true,
    weekdays: [5, 1],
    weeks: 2,
    until: '2026-03-29',
  }
  const written = writeWorkingTime(time) as WorkSlotRecord
  expect(written).toMatchObject({
    frequency: 'weekdays:1,5;weeks:2',
    seriesEndTime: instant('2026-03-30 00:00'),
  })
  expect(readWorkingTime(written)).toEqual({ ...time, weekdays: [1, 5] })
})

it('keeps counting every second week as before until the number of weeks is changed', () => {
  const before = {
    slotStartTime: instant('2026-03-16 07:00'),
    slotEndTime: instant('2026-03-16 15:00'),
    frequency: 'weekdays: 1;weeks: 2',
    seriesStartTime: instant('2026-03-02 00:00'),
  } as WorkSlotRecord
  const time = { ...readWorkingTime(before), start: '08:00' }
  expect(writeWorkingTime(time, before).seriesStartTime).toBe(before.seriesStartTime)
  expect(writeWorkingTime({ ...time, weeks: 3 }, before).seriesStartTime).toBe(null)
})

it.each([
  ['2026-03-25', '2026-03-25T00:00Z', '2026-03-25T07:00Z'],
  // The clocks go forward.
  ['2026-03-29', '2026-03-29T00:00Z', '2026-03-29T06:00Z'],
])("plans %s in the organisation's time zone, which is behind the browser's", (day, start, end) => {
  setTenantSettings({ timezone: 'Europe/Dublin' })
  const time = { ...newWorkingTime(day), start: '00:00', end: '07:00', repeats: true, until: '2026-04-30' }
  const written = writeWorkingTime(time) as WorkSlotRecord
  expect(readWorkingTime(written)).toEqual(time)
  setTenantSettings({})
  expect(written).toMatchObject({
    slotStartTime: Date.parse(start),
    slotEndTime: Date.parse(end),
    seriesEndTime: Date.parse('2026-04-30T23:00Z'),
  })
})

it('sends only what was changed in a working time', () => {
  setTenantSettings({ properties: { knowsContract: 'true' } })
  const slot = writeWorkingTime({ ...newWorkingTime('2026-03-23'), repeats: true }) as WorkSlotRecord
  const before = readWorkingTime(slot)
  const from = { ...before, day: '2026-04-06' }
  expect(getChanges(before, { ...from, weekdays: [3] }, slot, false)).toEqual({ frequency: 'weekdays:3' })
  const slotEndTime = instant('2026-04-06 17:00')
  expect(getChanges(before, { ...from, end: '17:00' }, slot, false)).toEqual({
    slotStartTime: instant('2026-04-06 08:00'),
    slotEndTime,
  })
  // A colleague may have changed when the day starts.
  expect(getChanges(from, { ...from, end: '17:00' }, slot, true)).toEqual({ slotEndTime })
})

it('sends the whole working time to a back end that might empty missing fields', () => {
  setTenantSettings({})
  const slot = {
    id: 5,
    rootId: null,
    nurseId: 7,
    ...writeWorkingTime(newWorkingTime('2026-03-23')),
  } as WorkSlotRecord
  const before = readWorkingTime(slot)
  const slotEndTime = instant('2026-03-23 17:00')
  expect(getChanges(before, { ...before, end: '17:00' }, slot, true)).toEqual({ ...slot, slotEndTime })
})

it.each([
  ['2026-03-27', false],
  ['2026-03-30', true],
])('accepts a repetition until %s only if it has a day by then', (until, isPossible) => {
  // Tuesday to Friday has no Monday.
  const time = { ...newWorkingTime('2026-03-24'), repeats: true, weekdays: [1], until }
  expect(isComplete(time)).toBe(isPossible)
})
