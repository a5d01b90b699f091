import { describe, expect, test } from 'vitest'
import { readFrequency } from './frequency'
import { plannedDays } from './visits/seriesPlan'
import { instantOf, localTime } from './zone'

const day = (text: string) => Date.parse(`${text}T00:00Z`) / 86_400_000
const clock = (text: string) => Date.parse(`1970-01-01T${text}Z`)
const at = (text: string, zone: string) => {
  const [date, time] = text.split(' ') as [string, string]
  return instantOf({ day: day(date), time: clock(time) }, zone)
}
const written = (instant: number, zone: string) => {
  const local = localTime(instant, zone)
  const text = new Date(local.day * 86_400_000 + local.time).toISOString()
  return `${text.slice(0, 10)} ${text.slice(11, 16)}`
}

const series = (first: string, frequency: string, zone: string, seriesEndTime: number | null = null) => ({
  frequency,
  slotStartTime: at(first, zone),
  seriesStartTime: null,
  seriesEndTime,
})

describe('occurrences', () => {
  test.each([
    {
      name: 'keep their clock time when the clocks go forward',
      first: '2026-03-27 08:00',
      frequency: 'days: 1',
      until: '2026-03-31',
      next: ['2026-03-28 08:00', '2026-03-29 08:00', '2026-03-30 08:00'],
    },
    {
      name: 'keep their clock time when the clocks go back',
      first: '2026-10-24 22:30',
      frequency: 'days: 1',
      until: '2026-10-27',
      next: ['2026-10-25 22:30', '2026-10-26 22:30'],
    },
    {
      name: 'move on by the hour that the clock skips',
      first: '2026-03-28 01:30',
      frequency: 'days: 1',
      until: '2026-03-31',
      next: ['2026-03-29 02:30', '2026-03-30 01:30'],
    },
    {
      name: 'fall on weekdays of every second week, counted from Monday',
      first: '2026-06-03 09:00',
      frequency: 'weekdays: 1, 3,5;weeks: 2',
      until: '2026-07-01',
      next: [
        '2026-06-05 09:00',
        '2026-06-15 09:00',
        '2026-06-17 09:00',
        '2026-06-19 09:00',
        '2026-06-29 09:00',
      ],
    },
    {
      name: 'take the last day of a short month and come back to their own',
      first: '2026-01-31 10:00',
      frequency: 'months: 1',
      until: '2026-05-01',
      next: ['2026-02-28 10:00', '2026-03-31 10:00', '2026-04-30 10:00'],
    },
    {
      name: 'take the 28th for the 29th of February',
      first: '2024-02-29 10:00',
      frequency: 'years: 1',
      until: '2028-12-01',
      next: ['2025-02-28 10:00', '2026-02-28 10:00', '2027-02-28 10:00', '2028-02-29 10:00'],
    },
    {
      name: 'follow the longest of several intervals',
      first: '2026-06-01 10:00',
      frequency: 'days: 2;weeks: 3',
      until: '2026-07-01',
      next: ['2026-06-22 10:00'],
    },
  ])('$name', ({ first, frequency, until, next }) => {
    const zone = 'Europe/Dublin'
    const days = plannedDays(series(first, frequency, zone), day(first.slice(0, 10)), day(until), zone)
    const starts = Array.from(days, (one) => instantOf({ day: one, time: clock(first.slice(11)) }, zone))
    expect(starts.map((start) => written(start, zone))).toEqual([first, ...next])
  })

  test('end before the end of the series', () => {
    const zone = 'Europe/Helsinki'
    const upTo = (end: string) => {
      const rule = series('2026-06-01 10:00', 'days: 1', zone, at(end, zone))
      return [...plannedDays(rule, 0, day('2027-01-01'), zone)].length
    }
    expect(upTo('2026-06-03 10:00')).toBe(2)
    expect(upTo('2026-06-03 10:01')).toBe(3)
    expect(upTo('2026-06-01 10:00')).toBe(0)
  })

  test.each([
    ['days: 3', '2026-06-01'],
    ['months: 3', '2026-07-01'],
    ['years: 1', '2027-01-01'],
  ])('of "%s" are found years after the start without counting all of them', (frequency, next) => {
    const zone = 'Europe/Dublin'
    const rule = series('2001-01-01 10:00', frequency, zone)
    expect(plannedDays(rule, day('2026-06-01'), day('2027-01-02'), zone).next().value).toBe(day(next))
  })

  test.each(['weeks', 'weeks: 0', 'weeks: 1.5', 'weeks: -1', 'hours: 2', 'weekdays: 8', 'toString: 1'])(
    'refuse "%s"',
    (text) => {
      expect(() => readFrequency(text)).toThrow('is no repetition')
    },
  )
})

test('an endless series is not listed for an unlimited range', () => {
  const rule = series('2001-01-01 10:00', 'days: 1', 'Europe/Dublin')
  expect(() => [...plannedDays(rule, 0, 1e6, 'Europe/Dublin')]).toThrow('too long')
})
