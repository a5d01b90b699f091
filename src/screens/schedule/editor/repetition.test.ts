import { expect, it } from 'vitest'
import { readRepetition, repetitionInWords, writeRepetition, type Repetition } from './repetition'

const tuesday = new Date('2026-06-02T10:00:00').getTime()
const none: Repetition = { mode: 'noFreq', days: [2], weeks: 1, count: 1, period: 'days' }

it.each<[string | null, Partial<Repetition>, string | null]>([
  [null, {}, null],
  ['weekdays: 1,3,5;weeks: 2', { mode: 'selectDays', days: [1, 3, 5], weeks: 2 }, 'weekdays: 1,3,5;weeks: 2'],
  ['weeks: 3', { mode: 'customFreq', weeks: 3, count: 3, period: 'weeks' }, 'weeks: 3'],
  ['days: 2;months: 1', { mode: 'customFreq', period: 'months' }, 'months: 1'],
  ['weekdays: 9', {}, null],
])('reads and writes %s', (text, expected, written) => {
  const repetition = readRepetition(text, tuesday)
  expect(repetition).toEqual({ ...none, ...expected })
  expect(writeRepetition(repetition)).toBe(written)
})

it.each<[Partial<Repetition>, string]>([
  [{}, 'weekdays: 2'],
  [{ days: [4, 1] }, 'weekdays: 1,4'],
  [{ days: [], weeks: 3 }, 'weeks: 3'],
])('writes selected days: %o', (change, written) => {
  expect(writeRepetition({ ...none, mode: 'selectDays', ...change })).toBe(written)
})

it.each([
  [null, 'No repeat'],
  ['weekdays: 1,4', 'Monday, Thursday'],
  ['weekdays: 7;weeks: 2', 'Sunday (Repeats every 2 weeks)'],
  ['days: 3', 'Repeats every 3 days'],
])("puts a colleague's repetition into words: %s", (frequency, text) => {
  expect(repetitionInWords(frequency)).toBe(text)
})
