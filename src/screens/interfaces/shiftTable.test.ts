import { expect, it } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { shiftTable } from './shiftTable'

it("gives days and times in the organisation's time zone, not the browser's", () => {
  setTenantSettings({ country: 'IE', timezone: 'Europe/Dublin' })
  const [start, end] = ['2026-06-30T22:30+01:00', '2026-07-01T07:00+01:00'].map((time) => Date.parse(time))
  const shift = {
    id: 1,
    nurseId: 2,
    plannedStartTime: start!,
    plannedEndTime: end!,
    actualStartTime: start!,
    actualEndTime: end!,
    status: 'OK' as const,
    notes: null,
    travelReport: { distance: 0, additionalPassengers: 0, travelTime: 0 },
  }
  const [, line] = shiftTable([shift], { get: () => undefined })
  expect(line!.slice(3, 8)).toEqual(['30 Jun 2026', '22:30', '07:00', '22:30', '07:00'])
})
