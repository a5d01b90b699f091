import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { setTenantSettings } from './tenantSettings.fixture'
import { setClock } from './clock'
import { ECountryCodeFI, ECountryCodeUK, TIME_DAY, TIME_HOUR, TIME_MINUTE, TIME_SECOND } from './constants'
import * as dates from './dates'
import { setLanguage } from './texts'

const homeZone = process.env.TZ

beforeEach(() => setTenantSettings({ country: ECountryCodeFI }))

afterEach(() => {
  process.env.TZ = homeZone
  setClock()
  setLanguage('en-US')
})

/** Stops the clock at a moment. */
const standAt = (time: number) =>
  setClock({ now: () => time, setTimeout: () => 0, clearTimeout: () => undefined })

describe.each(['Europe/Helsinki', 'Europe/Dublin'])('in %s', (zone) => {
  beforeEach(() => void (process.env.TZ = zone))

  test.each([
    ['spring', 2, 31],
    ['autumn', 9, 27],
  ])('a Sunday in %s on which the clocks change starts and ends like any other', (_, month, day) => {
    const evening = new Date(2024, month, day, 20, 15)
    const text = (date: Date) => dates.getModelDatetimeString(date)
    const sunday = dates.getModelDateString(evening)
    expect(text(dates.getDateStart(evening))).toBe(`${sunday} 00:00:00`)
    expect(dates.getDateEnd(evening)).toEqual(new Date(2024, month, day, 23, 59, 59, 999))
    expect(dates.getDatetimeEnd(evening)).toEqual(new Date(2024, month, day, 23, 59, 59, 0))
    expect(dates.getWeekStart(evening)).toEqual(new Date(2024, month, day - 6))
    expect(dates.getWeekStart(new Date(2024, month, day - 6, 8))).toEqual(new Date(2024, month, day - 6))
    expect(dates.getWeekEnd(evening)).toEqual(dates.getDateEnd(evening))
    expect(dates.getDayAfter(evening, 1)).toEqual(new Date(2024, month, day + 1))
    expect(dates.getCompensatedTimeFromDayStartMs(evening)).toBe(20.25 * TIME_HOUR)
    expect(dates.compareDays(dates.getDateStart(evening), dates.getDateEnd(evening))).toBe(true)
    expect(dates.compareDays(evening, dates.getDayAfter(evening, 1))).toBe(false)
  })

  test('rounding up minutes in the repeated hour of the autumn night stays in the same run of that hour', () => {
    const secondRun = Date.UTC(2024, 9, 27, 1)
    const passed = new Date(secondRun + 3 * TIME_MINUTE + 40 * TIME_SECOND)
    expect(dates.roundToNextFiveMinutes(passed)).toEqual(new Date(secondRun + 5 * TIME_MINUTE))
  })
})

test.each(['Europe/Helsinki', 'Europe/Dublin', 'America/New_York'])(
  'a day from the back end is the same day in %s',
  (zone) => {
    process.env.TZ = zone
    expect(dates.getDateFromModelDateString('2024-03-05')).toEqual(new Date(2024, 2, 5))
    expect(dates.getDateFromModelDateString('2024-03-05 23:30:00')).toEqual(new Date(2024, 2, 5))
    expect(dates.getDateFromModelDateString('')).toBeNull()
  },
)

test('a month ends where the next one begins', () => {
  expect(dates.getMonthStart(new Date(2024, 11, 31, 23))).toEqual(new Date(2024, 11, 1))
  expect(dates.getMonthEnd(new Date(2024, 0, 31))).toEqual(new Date(2024, 1, 1))
})

describe('dates for people', () => {
  const day = new Date(2024, 2, 5, 9, 7, 3)

  test.each([
    { country: 'FI', language: 'en-US', full: '5.3.2024', short: '5.3.', month: 'maaliskuu 2024' },
    { country: 'GB', language: 'en-US', full: '5 Mar 2024', short: '5 Mar', month: 'March 2024' },
    { country: 'SG', language: 'fi-FI', full: '5 maa 2024', short: '5 maa', month: 'March 2024' },
  ] as const)('$country, $language', ({ country, language, full, short, month }) => {
    setTenantSettings({ country })
    setLanguage(language)
    expect(dates.getDateString(day)).toBe(full)
    expect(dates.getShortDateString(day)).toBe(short)
    expect(dates.getDateTimeString(day)).toBe(`${full} 09:07:03`)
    expect(dates.getMonthAndYearFromDate(day)).toBe(month)
    standAt(new Date(2024, 11, 31).getTime())
    expect(dates.getDateStringYearIfNeeded(day)).toBe(short)
    standAt(new Date(2025, 0, 1).getTime())
    expect(dates.getDateStringYearIfNeeded(day)).toBe(full)
  })

  test('times, and the text for a missing one', () => {
    expect(dates.getShortTimeString(day)).toBe('09:07')
    expect(dates.getShortTimeString(0, '-')).toBe('02:00')
    expect(dates.getShortTimeString(null, '-')).toBe('-')
    expect(dates.getShortDateAndTimeAsString(day)).toBe('09:07 05.03')
    standAt(day.getTime() + 3_600_000)
    expect(dates.getTimeStringDayIfNeeded(day)).toBe('09:07')
    standAt(day.getTime() + 86_400_000)
    expect(dates.getTimeStringDayIfNeeded(day)).toBe(`${dates.getShortDateString(day)} 09:07`)
    expect(dates.getModelDateString(null)).toBeNull()
  })
})

test.each([
  [0, 30, '0:30am'],
  [9, 0, '9am'],
  [9, 5, '9:05am'],
  [12, 30, '12:30pm'],
  [13, 0, '1pm'],
])('%i:%i is %s in the time list', (hours, minutes, text) => {
  expect(dates.getAmPmTimeString(new Date(2024, 2, 5, hours, minutes))).toBe(text)
})

test.each([
  [TIME_HOUR - 1, false, '1 h'],
  [1.5 * TIME_HOUR, false, '1 h 30 min'],
  [0.5 * TIME_HOUR, true, '30 min'],
  [0, true, '0 min'],
  [0, false, '0 h'],
])('%i ms last %s, %s', (ms, hideZeroHour, text) => {
  expect(dates.getShortTimeStringFromTimestamp(ms, hideZeroHour)).toBe(text)
})

test('durations in tables', () => {
  expect(dates.millisecondsToShortTimeString(3_900_000)).toBe('1h 5min')
  expect(dates.getRoundedHoursFromMinutes(90)).toBe('1.50')
  expect(dates.getRoundedHoursFromMinutes(0)).toBe(0)
})

test.each([
  ['10:58:30', '11:00:00'],
  ['10:55:59', '10:55:00'],
  ['23:56:00', '00:00:00'],
])('%s rounds up to %s', (from, to) => {
  const rounded = dates.roundToNextFiveMinutes(new Date(`2024-03-05T${from}`))
  expect(dates.getModelDatetimeString(rounded).slice(11)).toBe(to)
})

test.each([
  [-5 * TIME_SECOND, 'just now'],
  [10 * TIME_SECOND, 'just now'],
  [11 * TIME_SECOND, '11 seconds ago'],
  [90 * TIME_SECOND, 'a minute ago'],
  [59 * TIME_MINUTE, '59 minutes ago'],
  [TIME_HOUR, 'an hour ago'],
  [47 * TIME_HOUR, '47 hours ago'],
  [2 * TIME_DAY, '3.3.2024 12:00'],
])('%i ms ago: %s', (age, text) => {
  const noon = new Date(2024, 2, 5, 12).getTime()
  standAt(noon)
  expect(dates.getTimestampAgeSmart(noon - age)).toBe(text)
})

test('the short age counts minutes up to two hours', () => {
  standAt(10 * TIME_HOUR)
  expect(dates.getTimestampAge(8 * TIME_HOUR)).toBe('120 min')
  expect(dates.getTimestampAge(8 * TIME_HOUR - 1)).toBe('2 hours')
})

test.each([
  [0, 'in 0 days'],
  [1, 'in 1 day'],
  [7, 'in 1 week'],
  [10, 'in 10 days'],
  [14, 'in 2 weeks'],
  [30, 'in one month'],
  [45, 'in 1.5 months'],
  [60, 'in 2 months'],
  [105, 'in 3.5 months'],
])('%i days ahead: %s', (days, text) => {
  expect(dates.translateInTime(days)).toBe(text)
})

test.each([
  [undefined, true],
  [120, true],
  ['120', true],
  [180, false],
])('an organisation at %s minutes is in the zone of Helsinki in winter: %s', (timeZoneOffset, same) => {
  standAt(new Date(2024, 0, 15).getTime())
  setTenantSettings({ country: ECountryCodeUK, timeZoneOffset })
  expect(dates.isOnCompanyTimeZone()).toBe(same)
})

test.each([
  ['2027-03-28T01:00Z', '02:00'],
  ['2027-10-31T01:30Z', '01:30'],
])('at %s clocks in Dublin show %s, even in a browser whose own clocks have just changed', (time, text) => {
  setTenantSettings({ timezone: 'Europe/Dublin' })
  expect(dates.getShortTimeString(dates.onCompanyClock(Date.parse(time)))).toBe(text)
})

test('if the back end names no time zone, a summer day is the same day when seen in winter', () => {
  standAt(new Date(2024, 0, 15).getTime())
  setTenantSettings({ timeZoneOffset: 120 })
  const [first, last] = [new Date(2024, 6, 1), dates.getDateEnd(new Date(2024, 6, 1))].map(Number)
  expect([first, last].map((time) => dates.onCompanyClock(time!))).toEqual([first, last])
})

test.each([
  [0, 'GMT+00:00'],
  [120, 'GMT+02:00'],
  [330, 'GMT+05:30'],
  [-210, 'GMT-03:30'],
])('an offset of %i minutes is %s', (offset, text) => {
  expect(dates.getTimeZoneStringFromOffset(offset)).toBe(text)
})
