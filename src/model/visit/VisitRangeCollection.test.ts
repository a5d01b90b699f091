import { expect, test } from 'vitest'
import { vl } from '../../common/vl'
import { NurseCollection } from '../user/NurseCollection'
import { VisitClientCollectionV2 } from './VisitClientCollectionV2'
import { VisitNurseCollection } from './VisitNurseCollection'
import { VisitRangeCollection } from './VisitRangeCollection'
import type { RecurrenceInfoRecord, VisitRecord } from './VisitRecord'

const range = { startTime: 1000, endTime: new Date(2000) }

test.each([
  [
    new VisitClientCollectionV2([], { clientId: 12, ...range }),
    'api/v2/visits/client/12/1000/2000?includeServiceValues=false',
  ],
  [
    new VisitClientCollectionV2([], { ...range, includeServiceValues: true }),
    'api/v2/visits/client/1000/2000?includeServiceValues=true',
  ],
  [new VisitNurseCollection([], range).setOptions({ nurseId: 5 }), 'visits/rangeForNurse/5/1000/2000'],
  [new VisitRangeCollection([], range), 'visits/rangeAll/1000/2000'],
  [
    new VisitRangeCollection([], range).setOptions({ carerTeamId: 7 }),
    'visits/rangeForNurseTeam/7/1000/2000',
  ],
  [
    new VisitRangeCollection([], { ...range, clientTeamId: 6, carerTeamId: 7 }),
    'visits/rangeForClientTeam/6/1000/2000',
  ],
])('each kind of range has its own address', (list, address) => expect(list.url()).toBe(address))

test('a carer’s range sends no request without a carer', async () => {
  await expect(new VisitNurseCollection([], range).fetch()).rejects.toThrow('carer')
})

const visit = (id: number, slotStartTime: number | null, values: Partial<VisitRecord> = {}) => ({
  id,
  recurrenceInfo: { slotStartTime } as RecurrenceInfoRecord,
  ...values,
})

test('visits are sorted by slot, and those without one by carer', () => {
  Object.assign(vl, {
    nurseCollection: new NurseCollection([
      { id: 20, lastname: 'Virtanen' },
      { id: 21, lastname: 'Aalto' },
    ]),
  })
  const visits = [
    visit(1, null, { nurse_id: 20 }),
    visit(2, 2000),
    visit(3, null, { nurse_id: 21 }),
    visit(4, 1000),
  ]
  expect(new VisitRangeCollection(visits, range).map(({ id }) => id)).toEqual([4, 2, 3, 1])
})

test('finds the visit from a series’ slot on a given day', () => {
  const noon = (day: number) => new Date(2024, 2, day, 12).getTime()
  const list = new VisitRangeCollection(
    [5, 6].map((day) => visit(day, noon(day), { visitSlot_id: 9, plannedStartTime: noon(day) })),
    range,
  )
  expect(list.getVisitWithSlotId(9)?.id).toBe(5)
  expect(list.getVisitWithSlotId(9, new Date(2024, 2, 6))?.id).toBe(6)
  expect(list.getVisitWithSlotId('9' as unknown as number)).toBeUndefined()
})
