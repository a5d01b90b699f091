import { afterEach, expect, test } from 'vitest'
import { setClock } from '../../common/clock'
import { translateVisitStatus } from './visitTexts'

afterEach(() => setClock())

test.each([
  ['NOT_STARTED', 101, 7, 'Upcoming'],
  ['NOT_STARTED', 99, 7, 'Missed'],
  ['OK', 101, 7, 'Completed'],
  ['OK', 99, null, 'Unassigned'],
])('at 100, a "%s" visit at %i with carer %s is "%s"', (status, plannedStart, carerId, text) => {
  setClock({ now: () => 100, setTimeout: () => 0, clearTimeout: () => undefined })
  expect(translateVisitStatus(status, plannedStart, carerId)).toBe(text)
})
