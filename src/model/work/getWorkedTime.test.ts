import { expect, it } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import type { InterruptionRecord } from '../interruption/InterruptionRecord'
import { getWorkedTime } from './getWorkedTime'

it('doesn’t count absences as work, and counts overlapping times only once', () => {
  const hours = (start: number, end: number) => ({
    slotStartTime: Date.parse('2026-03-24') + start * 3_600_000,
    slotEndTime: Date.parse('2026-03-24') + end * 3_600_000,
  })
  const absence = (start: number, end: number | null) => ({
    id: 1,
    description: '',
    startTime: hours(start, 0).slotStartTime,
    endTime: end && hours(0, end).slotEndTime,
  })
  const slots = [hours(8, 16), hours(15, 18), hours(32, 40)]
  expect(getWorkedTime(slots, []) / 3_600_000).toBe(18)
  expect(getWorkedTime(slots, [absence(12, 17), absence(14, 20), absence(36, null)]) / 3_600_000).toBe(8)
  const open = { startTime: absence(36, null).startTime } as InterruptionRecord
  expect(getWorkedTime(slots, [absence(12, 17), absence(14, 20), open]) / 3_600_000).toBe(8)
})

it.each([
  ['Europe/Helsinki', 0],
  ['Europe/Dublin', 2],
])(
  'doesn’t count the rest of a night in %s as work if the carer is ill until the end of the day',
  (timezone, behind) => {
    setTenantSettings({ timezone })
    const at = (hours: number, minutes = 0) => new Date(2026, 2, 19, hours + behind, minutes).getTime()
    const night = [{ slotStartTime: at(22), slotEndTime: at(31) }]
    const until = (endTime: number) => getWorkedTime(night, [{ startTime: at(8), endTime }]) / 3_600_000
    expect([at(22), at(23), at(23, 59), at(24), at(25)].map(until)).toEqual([9, 8, 0, 0, 6])
  },
)
