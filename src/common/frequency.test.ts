import { afterEach, expect, test, vi } from 'vitest'
import { combineFrequency, getDayOfWeekInBase7, separateFrequency } from './frequency'

const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined)
afterEach(() => warn.mockClear())

test('a rule is read back as it was written', () => {
  const text = combineFrequency({ weekdays: [1, 3, 5], weeks: 2 })
  expect(text).toBe('weekdays:1,3,5;weeks:2')
  expect(separateFrequency(text)).toEqual({ weekdays: [1, 3, 5], weeks: '2' })
})

test.each([
  ['weekdays: 1, 3 ; weeks : 2', { weekdays: [1, 3], weeks: '2' }],
  ['weeks: 1;weeks: 3', { weeks: '3' }],
  ['', {}],
  [null, {}],
])('%s is read', (text, map) => {
  expect(separateFrequency(text)).toEqual(map)
})

test.each([
  ['weeks: 2;', 'Invalid frequency part: '],
  ['weeks:2:3', 'Invalid frequency part: weeks:2:3'],
  [' :2', 'Missing key for frequency part:  :2'],
  ['weeks: 0', 'Missing value for frequency part: weeks: 0'],
  ['weekdays: 0', 'Missing value for frequency part: weekdays: 0'],
  ['weekdays: 1,8', 'Invalid frequency weekdays: weekdays: 1,8'],
  ['weekdays: 1,,3', 'Invalid frequency weekdays: weekdays: 1,,3'],
])('"%s" is refused', (text, reason) => {
  expect(separateFrequency(text)).toBeNull()
  expect(warn).toHaveBeenCalledExactlyOnceWith(reason)
})

test('weeks begin on Monday and end on Sunday', () => {
  expect(getDayOfWeekInBase7(new Date(2024, 2, 4))).toBe(1)
  expect(getDayOfWeekInBase7(new Date(2024, 2, 10))).toBe(7)
})
