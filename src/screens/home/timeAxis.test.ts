import { afterEach, describe, expect, it, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { convertPercentageData, convertTimeData } from './ChartDataTransformer'
import { chooseTicks, getTimeWindow, placeToday } from './timeAxis'

const day = (month: number, date: number) => new Date(2026, month - 1, date)

afterEach(() => setTenantSettings({}))

describe('the window around a day', () => {
  it.each([
    ['1mnth', day(3, 31), day(3, 3), day(5, 1)],
    ['2wk', day(3, 31), day(3, 17), day(4, 14)],
    ['1wk', day(10, 25), day(10, 18), day(11, 1)],
  ] as const)('%s', (timeSpan, today, startDate, endDate) => {
    expect(getTimeWindow(timeSpan, today)).toEqual({ startDate, endDate })
  })
})

test.each([
  ['at its own point', [1, 2, 3], 2, 2],
  ['midway between its neighbours, however far apart', [1, 5], 2, 3],
  ['nowhere when all points are ahead', [2, 3], 2, null],
  ['nowhere when all are in the past', [1, 2], 3, null],
  ['nowhere without points', [], 3, null],
])('draws the line for today %s', (_where, times, today, place) => {
  expect(placeToday(times, today)).toBe(place)
})

test('a chart has only a few dates below it, with today among them', () => {
  const times = Array.from({ length: 29 }, (_, place) => place)
  expect(chooseTicks(times, 14)).toEqual([0, 7, 14, 21, 28])
  expect(chooseTicks(times.slice(0, 15), 7)).toEqual([1, 4, 7, 10, 13])
})

test('converts figures to whole hours and per cent, in order of time', () => {
  const answer = {
    generatedAt: '5',
    data: [
      { timestamp: '20', planned: 5_400_000, actual: null },
      { timestamp: 10, planned: 5_399_999, actual: 104.6 },
    ],
  }
  expect(convertTimeData(answer)).toEqual({
    generatedAt: 5,
    points: [
      { time: 10, planned: 1, actual: 0 },
      { time: 20, planned: 2, actual: 0 },
    ],
  })
  expect(convertPercentageData(answer).points[0]!.actual).toBe(100)
})

test("a day's figures stand at its date, even for a reader whose day begins later", () => {
  setTenantSettings({ timezone: 'Pacific/Auckland' })
  const data = [{ timestamp: Date.parse('2026-06-15T00:00+12:00') }]
  expect(convertTimeData({ generatedAt: 0, data }).points).toEqual([{ time: Number(day(6, 15)) }])
})
