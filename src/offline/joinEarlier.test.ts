import { expect, test } from 'vitest'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { joinEarlier } from './joinEarlier'

const value = (serviceElementId: number, text: string, timestamp: number, id: number | null = null) => ({
  id,
  visitId: 5,
  serviceElementId,
  value: text,
  timestamp,
})
const given = (medicineId: number, timestamp: string, administered = true) => ({
  medicineId,
  type: 'MORNING',
  timestamp,
  administered,
})

test('two copies of a visit are joined without losing a dose or photo', () => {
  const earlier = {
    status: 'STARTED',
    notes: 'Slept well',
    serviceValues: [
      value(1, '120', 1000),
      value(2, JSON.stringify([given(7, '2027-01-04T08:00:00Z'), given(8, '2027-01-04T08:01:00Z')]), 1000),
      value(3, 'picture A', 1000, 31),
    ],
  } as Partial<VisitRecord>
  const later = {
    status: 'NOT_STARTED',
    notes: 'Ate little',
    serviceValues: [
      value(1, '135', 2000),
      value(2, JSON.stringify([given(8, '2027-01-04T09:00:00Z', false)]), 2000),
      value(3, 'picture B', 2000, 32),
    ],
  } as Partial<VisitRecord>
  const { status, notes, serviceValues } = joinEarlier(earlier, later)
  expect([status, notes]).toEqual(['STARTED', 'Slept well\nAte little'])
  expect(serviceValues!.map((one) => one.value)).toEqual([
    '135',
    JSON.stringify([given(7, '2027-01-04T08:00:00Z'), given(8, '2027-01-04T09:00:00Z', false)]),
    'picture A',
    'picture B',
  ])
})

test('the save reports the former value of each field that either copy has changed', () => {
  const earlier = { before: { notes: 'Called', serviceValues: [value(1, '110', 500)] } }
  const later = { before: { notes: 'Slept', serviceValues: [value(1, '120', 1000), value(2, '[]', 1000)] } }
  expect(joinEarlier(earlier, later).before).toEqual({
    notes: 'Called',
    serviceValues: [value(1, '110', 500), value(2, '[]', 1000)],
  })
})
