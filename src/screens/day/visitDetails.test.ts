import { expect, test } from 'vitest'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { canBeTaken, getFlexibleStart, telephoneLink } from './visitDetails'

const at = (hours: number, minutes = 0) => new Date(2026, 2, 12, hours, minutes).getTime()

test.each([
  [at(9), 30, 'Starts: 08:00 - 08:30'],
  [at(8, 30), 0, null],
  [null, 0, null],
])('the flexible start of a slot until %s', (slotEndTime, minutes, range) => {
  const recurrenceInfo = { slotStartTime: at(8), slotEndTime, duration: 30 } as VisitRecord['recurrenceInfo']
  const visit = new Visit({ plannedStartTime: at(8), plannedEndTime: at(8, 30), recurrenceInfo })
  expect(getFlexibleStart(visit)).toEqual({ minutes, range })
})

test.each<[string, Partial<VisitRecord>, boolean]>([
  ['of another carer', { nurse_id: 8 }, true],
  ['where the signed-in carer helps', { nurse_id: 8, additionalUsers: [7] }, true],
  ['where the other one helps the signed-in carer', { nurse_id: 7, additionalUsers: [8] }, false],
  ['where both help', { nurse_id: 9, additionalUsers: [7, 8] }, false],
  ['that has begun', { nurse_id: 8, status: 'STARTED' }, false],
])('whether a carer can take a visit %s', (_name, values, isFree) => {
  expect(canBeTaken(new Visit(values), 7, 8)).toBe(isFree)
})

test('a number with spaces can be called', () => {
  expect(telephoneLink('+358 40 1234')).toBe('tel:+358%2040%201234')
})
