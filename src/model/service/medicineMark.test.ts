import { expect, test } from 'vitest'
import { getMark, marksIn } from './medicineMark'

const timestamp = '2026-03-05T08:21:00.000Z'

test.each([
  ['given', 'given', { timestamp, administered: true }],
  ['given', 'given', { timestamp, administered: null }],
  ['given', 'given', { timestamp }],
  ['notGiven', 'notGiven', { timestamp, administered: false, medicineAdministrationErrorCodeId: 2 }],
  // A carer's list wants the reason and the time too.
  ['notGiven', null, { timestamp, administered: false }],
  ['given', null, { timestamp: null, administered: true }],
  [null, null, { timestamp: null, administered: null }],
])('%s, whole %s: %j', (mark, whole, values) => {
  const record = { administered: null, medicineAdministrationErrorCodeId: null, ...values }
  expect([getMark(record), getMark(record, { isWhole: true })]).toEqual([mark, whole])
})

test.each([
  ['a given dose', '[{"medicineId":1}]', [{ medicineId: 1 }]],
  ['a dose beside an entry that is damaged', '[null,{"medicineId":1}]', [{ medicineId: 1 }]],
  ['doses that were all taken back', '[]', []],
  ['a note in brackets', '[1]', null],
  ['a note that begins with one', '[sic] slept well', null],
  ['nothing yet', '', null],
])('the marks in the value of a visit: %s', (_name, value, marks) => {
  expect(marksIn(value)).toEqual(marks)
})
