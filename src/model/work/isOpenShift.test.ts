import { afterEach, beforeEach, expect, test } from 'vitest'
import { setClock, setTime } from '../../common/clock'
import { isOpenShift } from './isOpenShift'
import type { ListedShiftRecord } from './WorkRecord'

const noon = Date.parse('2026-06-17T11:00:00Z')
beforeEach(() => setTime(noon))
afterEach(() => setClock())

test.each([
  ['is over', {}, true],
  ['is still running', { plannedEndTime: noon + 60_000 }, false],
  ['is reported', { status: 'OK' as const }, false],
  ['falls into a holiday', { isAbsent: true }, false],
])('knows whether a report is missing for a shift that %s: %o', (_what, more, isMissing) => {
  const shift = { status: 'NOT_STARTED', plannedEndTime: noon - 60_000, ...more } as ListedShiftRecord
  expect(isOpenShift(shift)).toBe(isMissing)
})
