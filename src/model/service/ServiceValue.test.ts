import { beforeEach, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { marksIn } from './medicineMark'
import type { DoseSlot, ServiceValueRecord } from './ServiceRecord'
import { ServiceValue } from './ServiceValue'

beforeEach(() => setClock({ now: () => 5000, setTimeout: () => 0, clearTimeout: () => undefined }))

test.each<[value: ServiceValueRecord['value'], int: number | null, float: number | null, ticked: boolean]>([
  [1, 1, 1, true],
  ['1', 1, 1, true],
  [0, null, null, false],
  ['0', 0, 0, false],
  ['12 mmHg', 12, 12, true],
  [36.6, 36, 36.6, true],
  ['abc', null, null, false],
  ['', null, null, false],
  [null, null, null, false],
])('the value %j reads as %s, %s and %s', (value, int, float, ticked) => {
  const recorded = new ServiceValue({ value })
  expect([recorded.getIntValue(), recorded.getFloatValue(), recorded.getBoolValue()]).toEqual([
    int,
    float,
    ticked,
  ])
})

const burana = (type: DoseSlot | null, timestamp: string) => ({
  medicineId: 7,
  timestamp,
  type,
  strength: '400 mg',
  name: 'Burana',
  administered: true,
})
const morning = '2024-03-05T06:00:00.000Z'
const evening = '2024-03-05T18:00:00.000Z'

test('a medicine is marked once for each dose slot', () => {
  const value = new ServiceValue({ value: '', timestamp: 1 })
  value.setGivenMedicine(burana('MORNING', morning))
  value.setGivenMedicine(burana('EVENING', evening))
  value.setGivenMedicine(burana('MORNING', evening))
  const stored = JSON.parse(String(value.getValue())) as unknown[]
  expect(stored).toEqual([
    { ...burana('EVENING', evening), medicineAdministrationErrorCodeId: null, notes: '' },
    { ...burana('MORNING', evening), medicineAdministrationErrorCodeId: null, notes: '' },
  ])
  expect(value.get('timestamp')).toBe(5000)
  expect(value.isGivenMedicine(7, null)).toBe(false)

  value.set('timestamp', 1)
  value.removeGivenMedicine(7, 'MORNING')
  expect(value.getGivenMedicines().map((entry) => entry.get('type'))).toEqual(['EVENING'])
  expect(value.get('timestamp')).toBe(1)
})

test('marks are sent in the order of character codes, not of the alphabet', () => {
  const value = new ServiceValue()
  for (const name of ['asa', 'Burana', 'Äkta', 'Marevan 10', 'Marevan 5'])
    value.setGivenMedicine({ ...burana(null, morning), medicineId: name.length, name })
  value.setGivenMedicine(burana('AM', morning))
  const names = () => marksIn(value.getValue())!.map(({ type, name }) => type ?? name)
  expect(names()).toEqual(['AM', 'Burana', 'Marevan 10', 'Marevan 5', 'asa', 'Äkta'])
  value.removeGivenMedicine(6, null)
  expect(names()).toEqual(['AM', 'Marevan 10', 'Marevan 5', 'asa', 'Äkta'])
})

test('a medicine marked as given can be changed to not given, with a reason', () => {
  const value = new ServiceValue()
  value.setGivenMedicine(burana(null, morning))
  const reason = { medicineAdministrationErrorCodeId: 3, notes: 'Asleep' }
  value.setNotGivenMedicine({ ...burana(null, evening), administered: false, ...reason })
  expect(value.getGivenMedicines().toJSON()).toEqual([
    { ...burana(null, evening), administered: false, ...reason },
  ])
})

test('a value with its whole element only keeps the element’s id', () => {
  const value = new ServiceValue({ value: '1', serviceElement: { id: 9 } } as Partial<ServiceValueRecord>)
  expect(value.toJSON()).toEqual({
    id: null,
    visitId: null,
    serviceElementId: 9,
    value: '1',
    timestamp: null,
  })
})
