import { expect, test } from 'vitest'
import { setTime } from '../../common/clock'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import { getListedMedicines } from './listedMedicines'

test('lists a medicine up to its last day, and even before its first one', () => {
  setTime(new Date(2027, 6, 14, 0, 30).getTime())
  const medicine = (name: string, days: { started?: string; ended?: string }) =>
    ({
      name,
      started: days.started ? Date.parse(days.started) : null,
      ended: days.ended ? Date.parse(days.ended) : null,
    }) as MedicineRecord
  const listed = getListedMedicines([
    medicine('Warfarin', {}),
    medicine('ended yesterday', { ended: '2027-07-13' }),
    medicine('furosemide', { ended: '2027-07-14' }),
    medicine('Bisoprolol', { started: '2027-07-20' }),
  ])
  expect(listed.map(({ name }) => name)).toEqual(['Bisoprolol', 'furosemide', 'Warfarin'])
})
