import { expect, it } from 'vitest'
import { now } from '../../common/clock'
import { openOffice } from '../office.fixture'
import { countUnreportedShifts } from './readShifts'

it('counts what a carer could still report: the running shift too, but none of an absence', async () => {
  const manager = await (await openOffice('manager')).as('manager')
  const [nurseId, hour] = [21, 3_600_000]
  const before = await countUnreportedShifts(nurseId)
  const plan = (slotStartTime: number) =>
    manager('POST', 'workslots', { nurseId, slotStartTime, slotEndTime: slotStartTime + 2 * hour })
  await plan(now() - hour)
  await plan(now() + 12 * hour)
  expect(await countUnreportedShifts(nurseId)).toBe(before + 1)
  // On holiday.
  expect(await countUnreportedShifts(23)).toBe(0)
})
