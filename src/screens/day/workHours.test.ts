import { expect, test } from 'vitest'
import { Visit } from '../../model/visit/Visit'
import type { VisitRecord } from '../../model/visit/VisitRecord'
import { getWorkHours } from './workHours'

const at = (hours: number, minutes = 0) => new Date(2026, 2, 12, hours, minutes).getTime()
const planned = (start: number, end: number, more: Partial<VisitRecord> = {}) =>
  new Visit({ nurse_id: 7, plannedStartTime: start, plannedEndTime: end, ...more })

test('worked hours count ended visits; planned hours count all of them, even cancelled ones', () => {
  const visits = [
    planned(at(8), at(8, 30), { status: 'OK', actualStartTime: at(8), actualEndTime: at(8, 40) }),
    planned(at(9), at(9, 30), { status: 'STARTED', actualStartTime: at(9) }),
    planned(at(10), at(10, 15), { status: 'CANCELLED' }),
  ]
  expect(getWorkHours(visits, 7)).toBe('0 h 40 min / 1 h 15 min')
  expect(getWorkHours([], 7)).toBe('0 h / 0 h')
})
