import { expect, it } from 'vitest'
import { openOffice } from '../../model/office.fixture'
import { deleteWorkingTime, storeWorkingTime } from './storeWorkingTime'

it('after a lost answer, trying again stores no second working time, and deletes without an error', async () => {
  const office = await openOffice()
  const manager = await office.as('manager')
  const slotStartTime = Date.parse('2026-09-01T08:00+01:00')
  const slot = { nurseId: 32, slotStartTime, slotEndTime: slotStartTime + 3_600_000 }
  const stored = async () =>
    (await manager('GET', `api/v2/workSlots/${slotStartTime}/${slot.slotEndTime}?nurseId=32`)).workSlots

  office.loseAnswers()
  await expect(storeWorkingTime(null, {}, slot, 'mark')).rejects.toThrow('workslots')
  office.network = (_request, go) => go()
  expect(await storeWorkingTime(null, {}, slot, 'mark')).toBe(true)
  const [{ id }, second] = await stored()
  expect(second).toBeUndefined()

  office.loseAnswers()
  await expect(deleteWorkingTime(id, {})).rejects.toThrow('workslots')
  office.network = (_request, go) => go()
  await deleteWorkingTime(id, {})
  expect(await stored()).toEqual([])
})
