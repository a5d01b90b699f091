import { expect, it, vi } from 'vitest'
import { vl } from '../../common/vl'
import { openOffice } from '../../model/office.fixture'
import { loadShared } from '../../model/sharedData'
import { NewWorkingTime } from '../../ui/people'
import { regions } from '../../ui/regions'
import { deleteWorkingTime, storeWorkingTime } from './storeWorkingTime'

it('after a lost answer, trying again stores no second working time, and deletes without an error', async () => {
  const office = await openOffice()
  const manager = await office.as('manager')
  const slotStartTime = Date.parse('2026-09-01T08:00+01:00')
  const slot = { nurseId: 32, slotStartTime, slotEndTime: slotStartTime + 3_600_000 }
  const stored = async () =>
    (await manager('GET', `api/v2/workSlots/${slotStartTime}/${slot.slotEndTime}?nurseId=32`)).workSlots

  const added = new NewWorkingTime()
  office.loseAnswers()
  await expect(storeWorkingTime(null, {}, slot, added)).rejects.toThrow('workslots')
  office.network = (_request, go) => go()
  expect(await storeWorkingTime(null, {}, slot, added)).toBe(true)
  const [{ id }, second] = await stored()
  expect(second).toBeUndefined()

  office.loseAnswers()
  await expect(deleteWorkingTime(id, {})).rejects.toThrow('workslots')
  office.network = (_request, go) => go()
  await deleteWorkingTime(id, {})
  expect(await stored()).toEqual([])
})

it.each(['never arrived', 'arrived without an answer'])(
  'a working time on the corrected day takes the place of the first one, which %s',
  async (fault) => {
    const office = await openOffice()
    const manager = await office.as('manager')
    const [first, second] = ['2026-09-01', '2026-09-03'].map((day) => {
      const slotStartTime = Date.parse(`${day}T08:00+01:00`)
      return { nurseId: 32, slotStartTime, slotEndTime: slotStartTime + 3_600_000 }
    })
    const added = new NewWorkingTime()
    office.network = async (_request, go) => {
      if (fault !== 'never arrived') await go()
      throw new TypeError('Failed to fetch')
    }
    await expect(storeWorkingTime(null, {}, first!, added)).rejects.toThrow('workslots')
    office.network = (_request, go) => go()
    expect(await storeWorkingTime(null, {}, second!, added)).toBe(true)
    const range = `${first!.slotStartTime}/${second!.slotEndTime}`
    const { workSlots } = await manager('GET', `api/v2/workSlots/${range}?nurseId=32`)
    const starts = workSlots.map(({ slotStartTime }: { slotStartTime: number }) => slotStartTime)
    expect(starts).not.toContain(first!.slotStartTime)
    expect(starts).toContain(second!.slotStartTime)
  },
)

it('names the carer in the question about overlapping working time', async () => {
  await openOffice()
  await loadShared('nurseCollection')
  const slotStartTime = Date.parse('2026-09-01T08:00+01:00')
  const slot = { nurseId: 32, slotStartTime, slotEndTime: slotStartTime + 3_600_000 }
  await storeWorkingTime(null, {}, slot, new NewWorkingTime())
  void storeWorkingTime(null, {}, slot, new NewWorkingTime())
  const question = await vi.waitFor(() => regions.modals[0]!.view)
  const name = vl.nurseCollection!.findDistinctName(32)!
  expect(question).toMatchObject({
    props: { children: { props: { children: expect.stringContaining(name) } } },
  })
})

it('stores the first working time again if the corrected one is refused and the user goes back to it', async () => {
  const office = await openOffice()
  const slotStartTime = Date.parse('2026-09-01T08:00+01:00')
  const slot = { nurseId: 32, slotStartTime, slotEndTime: slotStartTime + 3_600_000 }
  const added = new NewWorkingTime()
  office.loseAnswers()
  await expect(storeWorkingTime(null, {}, slot, added)).rejects.toThrow('workslots')
  office.network = (_request, go) => go()
  const refused = { ...slot, slotEndTime: slotStartTime }
  await expect(storeWorkingTime(null, {}, refused, added)).rejects.toThrow('400')
  expect(await storeWorkingTime(null, {}, slot, added)).toBe(true)
  const manager = await office.as('manager')
  const address = `api/v2/workSlots/${slotStartTime}/${slot.slotEndTime}?nurseId=32`
  expect((await manager('GET', address)).workSlots).toHaveLength(1)
})
