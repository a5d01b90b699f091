import { expect, it } from 'vitest'
import { NurseCollection } from '../../model/user/NurseCollection'
import { VisitRangeCollection } from '../../model/visit/VisitRangeCollection'
import { WorkSlotCollection } from '../../model/work/WorkSlotCollection'
import { getCarersWorkingToday } from './workingToday'

it('leaves out carers who are away for their whole working time', () => {
  const [eight, noon, four] = [8, 12, 16].map((hour) => new Date(2026, 5, 17, hour).getTime())
  const away = (startTime: number, endTime: number | null) => [{ id: 1, startTime, endTime, description: '' }]
  const carers = new NurseCollection([
    { id: 1, enabled: true, interruptions: [] },
    { id: 2, enabled: true, interruptions: away(0, null) },
    { id: 3, enabled: true, interruptions: away(noon!, null) },
    { id: 4, enabled: true, interruptions: away(eight!, four!) },
    { id: 5, enabled: true, interruptions: [] },
    { id: 6, enabled: true, interruptions: [...away(0, noon!), ...away(noon!, null)] },
  ])
  const range = { startTime: new Date(2026, 5, 17), endTime: new Date(2026, 5, 18) }
  const workSlots = new WorkSlotCollection(
    [1, 2, 3, 4, 6].map((nurseId) => ({ id: nurseId, nurseId, slotStartTime: eight, slotEndTime: four })),
    range,
  )
  const visits = new VisitRangeCollection([], range)
  expect(getCarersWorkingToday({ carers, visits, workSlots }, 'all').map(({ id }) => id)).toEqual([1, 3])
})
