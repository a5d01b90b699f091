import dayjs from 'dayjs'
import { afterEach, expect, test } from 'vitest'
import { setClock } from './clock'
import { setTenantSettings } from './tenantSettings.fixture'
import * as formats from './pickerFormats'
import { setLanguage } from './texts'

const homeZone = process.env.TZ
afterEach(() => {
  setClock()
  process.env.TZ = homeZone
  setLanguage('en-US')
})

test.each([
  {
    country: 'FI',
    day: '05.03.2024',
    weekday: 'ti 05.03.2024',
    month: 'maaliskuu 2024',
    time: '05.03.2024 09:30',
  },
  {
    country: 'GB',
    day: '05 Mar 2024',
    weekday: 'Tue 05 Mar 2024',
    month: 'Mar / 2024',
    time: '05 March 2024 - 09:30 AM',
  },
])(
  'date fields in $country use their formats and read them back',
  ({ country, day, weekday, month, time }) => {
    setTenantSettings({ country })
    const morning = new Date(2024, 2, 5, 9, 30)
    const show = (format: string) => dayjs(morning).locale(formats.getMomentLocale()).format(format)
    expect(show(formats.getDatePickerFormat())).toBe(day)
    expect(show(formats.getDatePickerFormat({ showDate: true, showMonths: true }))).toBe(weekday)
    expect(show(formats.getDatePickerFormat({ showMonths: true }))).toBe(month)
    expect(show(formats.getDateTimePickerFormat())).toBe(time)
    setLanguage(country === 'FI' ? 'fi-FI' : 'en-US')
    expect(formats.parsePickerDate(day)).toEqual(new Date(2024, 2, 5))
    expect(formats.parsePickerDate(weekday)).toEqual(new Date(2024, 2, 5))
    expect(formats.parsePickerDateTime(time)).toEqual(morning)
  },
)

test.each([
  ['5 March 2024 - 12:05 AM', '2024-03-05 00:05'],
  ['5 Mar 2024 12:05 pm', '2024-03-05 12:05'],
  ['5 Mar 2024 14:05', '2024-03-05 14:05'],
  ['31/12/2026 09:30', '2026-12-31 09:30'],
  ['31.12.2026 9.30', '2026-12-31 09:30'],
  ['12/31/2026 09:30', null],
  ['2026-12-31 09:30', '2026-12-31 09:30'],
  ['5 Mar 2024 14:05 PM', null],
  ['5 Mar 2024 24:00', null],
  ['31 Apr 2024 10:00 AM', null],
])('"%s" typed in Britain', (typed, moment) => {
  setTenantSettings({ country: 'GB' })
  const date = formats.parsePickerDateTime(typed)
  expect(date && dayjs(date).format('YYYY-MM-DD HH:mm')).toBe(moment)
})

test.each([
  ['FI', 'en-US', 2],
  ['FI', 'fi-FI', 10],
  ['IE', 'fi-FI', 2],
])('"17 Mar 2027" in %s by a user of %s', (country, language, month) => {
  setTenantSettings({ country })
  setLanguage(language)
  expect(formats.parsePickerDate('17 Mar 2027')).toEqual(new Date(2027, month, 17))
})

test.each(['5.4.2027', '5 April 2027', '05/04/2027'])('"%s" keeps the earlier time of day', (typed) => {
  setTenantSettings({ country: 'IE' })
  const lastMinute = new Date(2027, 2, 24, 23, 59)
  expect(formats.parsePickerDateTime(typed, lastMinute)).toEqual(new Date(2027, 3, 5, 23, 59))
  expect(formats.parsePickerDateTime('5 April 2027 - 10:00 AM', lastMinute)).toEqual(new Date(2027, 3, 5, 10))
  expect(formats.parsePickerDateTime(typed)).toBeNull()
})

test.each([
  ['05 marraskuu 2024 - 09:30 AM', 10],
  ['05 Mar 2024 - 09:30 AM', 2],
])('"%s" typed in Britain by a user with Finnish as language', (typed, month) => {
  setTenantSettings({ country: 'GB' })
  setLanguage('fi-FI')
  expect(formats.parsePickerDateTime(typed)).toEqual(new Date(2024, month, 5, 9, 30))
})

test.each([
  ['FI', '8.1.', '2027-01-08'],
  ['FI', 'pe 8.1', '2027-01-08'],
  ['FI', '20.12.', '2026-12-20'],
  ['FI', '8.1.27', '2027-01-08'],
  ['IE', '8 Jan', '2027-01-08'],
  ['IE', '8/1/28', '2028-01-08'],
  ['IE', '8 Jan 2049', '2049-01-08'],
  ['FI', '8.1.49', null],
  ['FI', '8.13.', null],
  ['FI', '29.2.27', null],
  ['FI', '8.1.2', null],
  ['FI', '24-03-05', null],
])('at New Year 2027 in %s, "%s" means %s', (country, typed, day) => {
  setTenantSettings({ country })
  setClock({
    now: () => new Date(2027, 0, 1, 9).getTime(),
    setTimeout: () => 0,
    clearTimeout: () => undefined,
  })
  const date = formats.parseNearDate(typed)
  expect(date && dayjs(date).format('YYYY-MM-DD')).toBe(day)
  // Files contain days from any time, so they need the full year.
  expect(formats.parsePickerDate(typed)).toEqual(/\d{4}/.test(typed) ? date : null)
})

test.each(['Europe/Helsinki', 'Europe/Dublin'])('in %s, ranges end with their last day', (zone) => {
  process.env.TZ = zone
  setTenantSettings({ country: 'FI' })
  const march = { start: new Date(2024, 2, 1), end: new Date(2024, 2, 31, 23, 59, 59, 999) }
  expect(formats.getRangeOfDays('2024-03-01', '2024-03-31')).toEqual(march)
  expect(formats.getRangeLabel(march.start, march.end)).toBe('01.03.2024 - 31.03.2024')

  const sundayAfterChange = new Date(2024, 3, 7, 23, 30)
  const labels = formats
    .getReadyRanges(sundayAfterChange)
    .map(({ startMoment, endMoment }) => formats.getRangeLabel(startMoment, endMoment))
  expect(labels).toEqual([
    '25.03.2024 - 31.03.2024',
    '18.03.2024 - 31.03.2024',
    '01.04.2024 - 30.04.2024',
    '01.03.2024 - 31.03.2024',
  ])
  setTenantSettings({ country: 'IE' })
  expect(formats.getRangeLabel(march.start, march.end)).toBe('Mar 1 2024 - Mar 31 2024')
})
