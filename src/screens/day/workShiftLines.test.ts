import { expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { getTravelLines, getWorkShiftTimes, joinWorkTimes } from './workShiftLines'

const at = (day: number, hours: number, minutes = 0) => new Date(2027, 2, day, hours, minutes).getTime()
const planned = { plannedStartTime: at(4, 7), plannedEndTime: at(4, 15) }
const none = { actualStartTime: null, actualEndTime: null }

test.each([
  [
    { ...planned, ...none },
    { planned: '07:00 - 15:00', actual: '' },
  ],
  [
    { ...planned, actualStartTime: at(4, 7, 10), actualEndTime: at(4, 15, 5) },
    { planned: '07:00 - 15:00', actual: '(07:10-15:05)' },
  ],
  [
    { ...planned, actualStartTime: at(4, 7, 10), actualEndTime: null },
    { planned: '07:00 - 15:00', actual: '(07:10- )' },
  ],
  [
    { ...none, plannedStartTime: at(3, 22), plannedEndTime: at(4, 7) },
    { planned: '3.3. 22:00 - 07:00', actual: '' },
  ],
  [{ ...none, plannedStartTime: at(4, 7), plannedEndTime: null }, null],
])('the times of a work shift: %j', (shift, times) => {
  setTenantSettings({ country: 'FI' })
  expect(getWorkShiftTimes(shift, new Date(2027, 2, 4))).toEqual(times)
})

test("last night's work shift has its date", () => {
  setTenantSettings({ country: 'FI' })
  const night = (day: number) => ({ ...none, plannedStartTime: at(day, 22), plannedEndTime: at(day + 1, 7) })
  expect(joinWorkTimes([night(3), night(4)], new Date(2027, 2, 4))).toBe('3.3. 22:00-07:00, 22:00-07:00')
})

test('shows the distance and travel time that the organisation wants, in its own unit', () => {
  const shift = { travelReport: { distance: 12_505, travelTime: 5_400_000, additionalPassengers: 0 } }
  const lines = (country: string, ...names: string[]) => {
    setTenantSettings({ country, properties: Object.fromEntries(names.map((name) => [name, 'true'])) })
    return getTravelLines(shift)
  }
  expect(lines('IE')).toEqual([])
  expect(lines('GB', 'mobileShowTravelReports')).toEqual(['Mileage: 7.8 mi'])
  expect(lines('IE', 'mobileShowTravelReports', 'mobileReportTravelTime')).toEqual([
    'Mileage: 12.5 km',
    'Travel time: 1h 30min',
  ])
})
