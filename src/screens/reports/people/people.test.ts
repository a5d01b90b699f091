import { expect, it } from 'vitest'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import type { ListedShiftRecord } from '../../../model/work/WorkRecord'
import { getTotals } from '../frame'
import { countDays } from './AbsencesReport'
import { getCertificationRows } from './certificationRows'
import { getColumns } from './WorkShiftReport'

const at = (text: string) => new Date(text).getTime()
const days = { startDate: '2026-10-20', endDate: '2026-10-31' }

it.each([
  ['2026-10-01T00:00', null, 12],
  // The clocks change on the 25th; the end itself is excluded.
  ['2026-10-24T00:00', '2026-10-27T00:00', 3],
  ['2026-10-30T22:00', '2026-11-02T00:00', 2],
  ['2026-10-22T08:00', '2026-10-22T12:00', 1],
])('an absence from %s to %s covers %i days of the range', (start, end, count) => {
  expect(countDays({ startTime: at(start), endTime: end === null ? null : at(end) }, days)).toBe(count)
})

it("counts days in the organisation's time zone, not the browser's", () => {
  setTenantSettings({ country: 'IE', timezone: 'Europe/Dublin' })
  const [startTime, endTime] = ['2026-10-20T00:00+01:00', '2026-10-23T00:00+01:00'].map(at)
  expect(countDays({ startTime: startTime!, endTime: endTime! }, days)).toBe(3)
  setTenantSettings({})
})

it('lists each certification that a carer lacks for planned visits once', () => {
  const held = (id: number, expires: string | null) => ({
    id,
    date: null,
    expires: expires === null ? null : at(expires),
    notes: null,
    files: [],
    certification: { id, name: `Number ${id}` },
  })
  const need = (certificationId: number, day: string) => ({
    nurseId: 5,
    visitId: 1,
    certificationId,
    plannedStartTime: at(day),
  })
  const rows = getCertificationRows(
    [
      {
        nurseId: 5,
        certifications: [held(1, null), held(2, '2026-10-19'), held(3, '2026-11-05'), held(4, '2026-10-20')],
      },
    ],
    [need(2, '2026-10-23'), need(9, '2026-10-25'), need(9, '2026-10-22')],
    at('2026-10-20T12:00'),
    30,
    (id) => `Number ${id}`,
  )
  expect(rows.map(({ name, validity, requiredOn }) => [name, validity, requiredOn])).toEqual([
    ['Number 1', 'valid', null],
    ['Number 2', 'expired', at('2026-10-23')],
    ['Number 3', 'ending', null],
    ['Number 4', 'ending', null],
    ['Number 9', 'missing', at('2026-10-22')],
  ])
})

it('a shift during an absence adds nothing to the planned hours', () => {
  const shift = {
    plannedStartTime: at('2026-10-20T07:00'),
    plannedEndTime: at('2026-10-20T15:00'),
    travelReport: { distance: 0, additionalPassengers: 0, travelTime: 0 },
  } as ListedShiftRecord
  expect(getTotals([shift, { ...shift, isAbsent: true }], getColumns())?.plannedHours).toBe('8:00')
})
