import { afterEach, expect, it } from 'vitest'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import { clockColumn, dayColumn, getHoursText, hoursColumn, spanColumn, textColumn } from './columns'
import { getCsvRows } from './reportCsv'
import { getReportAddress, readFilters } from './useFilters'

const usual = () => ({ startDate: '2026-05-01', endDate: '2026-05-31' })
const names = ['startDate', 'endDate', 'personId'] as const

afterEach(() => setTenantSettings({}))

it.each([
  ['2026-06-01', '2026-06-30', '2026-06-01', '2026-06-30'],
  [undefined, undefined, '2026-05-01', '2026-05-31'],
  ['2026-06-31', '2026-07-01', '2026-05-01', '2026-05-31'],
  ['2026-06-30', '2026-06-01', '2026-05-01', '2026-05-31'],
])('an address from %s to %s shows %s to %s', (startDate, endDate, first, last) => {
  const read = readFilters(names, { startDate, endDate, personId: '7' }, usual)
  expect(read).toEqual({ startDate: first, endDate: last, personId: '7' })
})

it('no choice is written as "all", and read back as none', () => {
  const address = getReportAddress('reports/x', ['2026-06-01', '2026-06-30', null])
  expect(address).toBe('reports/x/2026-06-01/2026-06-30/all')
  expect(readFilters(names, { personId: 'all' }, usual).personId).toBeNull()
})

it.each([
  [9125, '152:05'],
  [59.6, '1:00'],
  [-75, '−1:15'],
  [-0.2, '0:00'],
])('%f minutes are "%s"', (minutes, text) => {
  expect(getHoursText(minutes)).toBe(text)
})

it('a spreadsheet gets numbers, a column for each time, and the filters below the table', () => {
  const at = new Date(2026, 5, 2, 8, 5).getTime()
  const rows = getCsvRows(
    [{ name: 'Ääkkönen', minutes: 90 }],
    [
      textColumn('name', 'Name', ({ name }) => name),
      spanColumn(
        'time',
        'Planned',
        () => at,
        () => null,
      ),
      hoursColumn('billed', 'Billed', ({ minutes }) => minutes),
    ],
    [['Days', 'June']],
  )
  expect(rows).toEqual([
    ['Name', 'Planned: from', 'Planned: to', 'Billed (min)'],
    ['Ääkkönen', '08:05', '', 90],
    [],
    ['Days', 'June'],
  ])
})

it("days and times follow the organisation's time zone, not the browser's", () => {
  setTenantSettings({ country: 'FI', timezone: 'Asia/Tokyo' })
  const time = () => Date.parse('2026-06-30T15:30:00Z')
  expect(dayColumn('day', '', time).csv!(null)).toBe('2026-07-01')
  expect(clockColumn('time', '', time).csv!(null)).toBe('00:30')
})
