import { afterEach, expect, test } from 'vitest'
import { setClock } from './clock'
import { getTimeTypeHourString, translateVisitStatus } from './visitTexts'

afterEach(() => setClock())

test.each([
  ['NOT_STARTED', 101, 7, 'Upcoming'],
  ['NOT_STARTED', 99, 7, 'Missed'],
  ['OK', 101, 7, 'Completed'],
  ['OK', 99, null, 'Unassigned'],
])('a visit "%s" planned for %i at 100, carer %s: %s', (status, plannedStart, carerId, text) => {
  setClock({ now: () => 100, setTimeout: () => 0, clearTimeout: () => undefined })
  expect(translateVisitStatus(status, plannedStart, carerId)).toBe(text)
})

test.each([
  [0, '00:00:00'],
  [13, '13:00:00'],
  [24, '24:00:00'],
  [-3, '-03:00:00'],
  [-12, '-12:00:00'],
])('the price of hour %i stands under %s', (hour, key) => {
  expect(getTimeTypeHourString(hour)).toBe(key)
})
