import { expect, it } from 'vitest'
import { now } from '../../common/clock'
import { openOffice } from '../office.fixture'
import { countUnreportedShifts } from './readShifts'

it('counts the shifts that a carer can still report, including the current one but none during an absence', async () => {
  const manager = await (await openOffice('manager')).as('manager')
  const [nurseId, hour] = [21, 3_600_000]
  const before = await countUnreportedShifts(nurseId)
  const plan = (slotStartTime: number) =>
    manager('POST', 'workslots', { nurseId, slotStartTime, slotEndTime: slotStartTime + 2 * hour })
  await plan(now() - hour)
  await plan(now() + 12 * hour)
  expect(await countUnreportedShifts(nurseId)).toBe(before + 1)
  // This carer is on holiday.
  expect(await countUnreportedShifts(23)).toBe(0)
})
