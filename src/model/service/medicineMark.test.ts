import { expect, test } from 'vitest'
import { getMark, marksIn } from './medicineMark'

const timestamp = '2026-03-05T08:21:00.000Z'

test.each([
  ['given', 'given', { timestamp, administered: true }],
  ['given', 'given', { timestamp, administered: null }],
  ['given', 'given', { timestamp }],
  ['notGiven', 'notGiven', { timestamp, administered: false, medicineAdministrationErrorCodeId: 2 }],
  // A carer's list also needs the reason and the time.
  ['notGiven', null, { timestamp, administered: false }],
  ['given', null, { timestamp: null, administered: true }],
  [null, null, { timestamp: null, administered: null }],
])('a mark counts as %s, and as %s if it must be complete: %j', (mark, whole, values) => {
  const record = { administered: null, medicineAdministrationErrorCodeId: null, ...values }
  expect([getMark(record), getMark(record, { isWhole: true })]).toEqual([mark, whole])
})

test.each([
  ['a given dose', '[{"medicineId":1}]', [{ medicineId: 1 }]],
  ['a dose beside a damaged entry', '[null,{"medicineId":1}]', [{ medicineId: 1 }]],
  ['doses that were all taken back', '[]', []],
  ['a note in brackets', '[1]', null],
  ['a note that begins with a bracket', '[sic] slept well', null],
  ['nothing yet', '', null],
])('reads the marks from a visit’s value: %s', (_name, value, marks) => {
  expect(marksIn(value)).toEqual(marks)
})
