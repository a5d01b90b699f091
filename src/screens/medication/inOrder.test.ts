import { expect, test } from 'vitest'
import { now } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { treatAsUTC } from '../../common/dates'
import { Medicine } from '../../model/medicine/Medicine'
import { inOrder } from './inOrder'

test('medicines in use come first, including one that ends today', () => {
  const today = Math.floor(treatAsUTC(now()).getTime() / TIME_DAY) * TIME_DAY
  const medicines = [
    { name: 'Ended as needed', ended: today - TIME_DAY, optional: true },
    { name: 'Ended', ended: today - TIME_DAY },
    { name: 'As needed', optional: true },
    { name: 'Bisoprolol', ended: today },
    { name: 'aspirin' },
  ].map((values) => new Medicine(values))
  expect(inOrder(medicines).map((medicine) => medicine.getName())).toEqual([
    'aspirin',
    'Bisoprolol',
    'As needed',
    'Ended',
    'Ended as needed',
  ])
})
