import { expect, test } from 'vitest'
import { findPrice, getBilledMinutes, getCents, getCountedMinutes, splitByPrice, type CarerShare } from '.'
import { TIME_DAY } from '../constants'

const at = (time: string) => Date.parse(`2026-06-03T${time}Z`)
const share = (more: Partial<CarerShare> = {}): CarerShare => ({
  status: 'OK',
  plannedStartTime: at('09:00:00'),
  plannedEndTime: at('09:40:00'),
  actualStartTime: at('10:00:00'),
  actualEndTime: at('10:31:10'),
  billedByHand: null,
  ...more,
})

test.each([
  ['the planned time, rounded up', {}, 30, false, 60],
  ['the reported time, first up to whole minutes', {}, 15, true, 45],
  ['a product without rounding', {}, 0, true, 32],
  ['no reported end yet', { actualEndTime: null }, 1, true, 40],
  ['a reported end before the start', { actualEndTime: at('09:00:00') }, 1, true, 40],
  ['set by hand, also to nothing', { billedByHand: 0 }, 15, true, 0],
  ['cancelled', { status: 'CANCELLED' }, 1, false, 0],
  ['cancelled too late: billed all the same', { status: 'CANCELLED', billedByHand: 20 }, 15, false, 20],
])('billed minutes: %s', (_name, more, roundingMethod, usesReportedTime, minutes) => {
  expect(getBilledMinutes(share(more), { roundingMethod, usesReportedTime })).toBe(minutes)
})

test('a visit that was not done costs nothing, unless the office says so', () => {
  const rules = { roundingMethod: 1, usesReportedTime: false }
  const counted = (more: Partial<CarerShare>) => getCountedMinutes(share(more), rules)
  expect([
    counted({ status: 'NOT_STARTED' }),
    counted({ status: 'RESTARTED' }),
    counted({}),
    counted({ status: 'NOT_STARTED', billedByHand: 15 }),
  ]).toEqual([0, 0, 40, 15])
})

/** A holiday with its own prices until it ends and for the night after it, and a price for each hour of a weekday. */
const table = {
  clock: (instant: number) => ({ day: Math.floor(instant / TIME_DAY), time: instant % TIME_DAY }),
  isHoliday: (day: number) => day === at('00:00:00') / TIME_DAY,
  priceAt: (row: number, cell: string) => {
    const from = Number.parseInt(cell, 10)
    return row === 7 ? (from >= 0 && from < 30 ? 'holiday' : null) : `${row} ${from}`
  },
}

test.each([
  ['2026-06-02T23:00Z', '2 23'],
  ['2026-06-03T00:00Z', 'holiday'],
  ['2026-06-04T05:59Z', 'holiday'],
  ['2026-06-04T06:00Z', '4 6'],
])('the price at %s is "%s"', (time, price) => {
  expect(findPrice(Date.parse(time), table)).toBe(price)
})

test('billed minutes start with the visit, each at the price of its own hour', () => {
  const start = Date.parse('2026-06-02T22:40Z')
  expect(splitByPrice(start, 100, true, table)).toEqual([
    { price: '2 22', minutes: 20 },
    { price: '2 23', minutes: 60 },
    { price: 'holiday', minutes: 20 },
  ])
  expect(splitByPrice(start, 100, false, table)).toEqual([{ price: '2 22', minutes: 100 }])
})

test.each([
  [41, 1575, 107_625],
  // Neither 0.1 nor 1.005 is exact in binary.
  [0.1, 60, 10],
  [1.005, 60, 101],
  [20, 1, 33],
])('%f an hour for %i minutes are %i cents', (price, minutes, cents) => {
  expect(getCents(price, minutes)).toBe(cents)
})
