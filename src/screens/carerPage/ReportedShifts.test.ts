import { expect, it } from 'vitest'
import { openOffice } from '../../model/office.fixture'
import { readMonth } from './ReportedShifts'

it("a shift belongs to the month in the organisation's time zone, even if it is the next month here", async () => {
  const manager = await (await openOffice()).as('manager')
  const nurseId = 32
  const slotStartTime = Date.parse('2026-05-31T22:30+01:00')
  const slotEndTime = slotStartTime + 8 * 3_600_000
  await manager('POST', 'workslots', { nurseId, slotStartTime, slotEndTime })
  const startsOf = async (month: number) =>
    (await readMonth(nurseId, new Date(2026, month))).map((shift) => shift.plannedStartTime)
  expect(await startsOf(4)).toContain(slotStartTime)
  expect(await startsOf(5)).not.toContain(slotStartTime)
})
