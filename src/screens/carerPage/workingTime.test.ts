import { beforeAll, expect, it } from 'vitest'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { newWorkingTime, readWorkingTime, writeWorkingTime } from './workingTime'

// The clocks go forward on 29 March 2026.
beforeAll(() => void (process.env.TZ = 'Europe/Helsinki'))

const instant = (text: string) => new Date(text.replace(' ', 'T')).getTime()

it('ends a night shift on the next day by the clock, also when the clocks change', () => {
  const night = { ...newWorkingTime('2026-03-28'), start: '22:00', end: '07:00' }
  expect(writeWorkingTime(night)).toMatchObject({
    slotStartTime: instant('2026-03-28 22:00'),
    slotEndTime: instant('2026-03-29 07:00'),
    frequency: null,
  })
})

it('reads back what it has written, with the last day of the repetition', () => {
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

it('keeps the turn of every second week until the weeks are changed', () => {
  const before = {
    slotStartTime: instant('2026-03-16 07:00'),
    slotEndTime: instant('2026-03-16 15:00'),
    frequency: 'weekdays: 1;weeks: 2',
    seriesStartTime: instant('2026-03-02 00:00'),
  } as WorkSlotRecord
  const time = { ...readWorkingTime(before), start: '08:00' }
  expect(writeWorkingTime(time, before).seriesStartTime).toBe(before.seriesStartTime)
  expect(writeWorkingTime({ ...time, weeks: 3 }, before).seriesStartTime).toBe(instant('2026-03-16 00:00'))
})
