import { beforeEach, expect, test } from 'vitest'
import { setTime } from '../../../common/clock'
import { getWeeksAddress, readWeeks } from './weekAddress'

beforeEach(() => setTime(new Date(2026, 4, 6, 23, 30).getTime()))

test.each([
  [{ date: '2026-03-11', weeks: '2' }, '2026-03-11', 2, false],
  [{ date: '2026-03-29', weeks: '4x' }, '2026-03-29', 4, false],
  [{ date: '2026-03-11' }, '2026-03-11', 1, true],
  [{ weeks: '3' }, '2026-05-06', 1, false],
  [{ date: 'soon', weeks: 'many' }, '2026-05-06', 1, false],
  [undefined, '2026-05-06', 1, true],
])('reads the weeks from %j', (query, date, weeks, isPicked) => {
  expect(readWeeks(query)).toEqual({ date, weeks, isPicked })
})

test('the address of the shown weeks', () => {
  expect(getWeeksAddress('people/clients/7/calendar', { date: '2026-03-11', weeks: 2 })).toBe(
    'people/clients/7/calendar?date=2026-03-11&weeks=2',
  )
})
