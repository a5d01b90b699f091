import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vl } from '../../../common/vl'
import { PublicHolidaysCollection } from '../PublicHolidays'
import type { HolidayRecord, VisitTypeRecord } from '../SettingsRecord'
import { Product } from './Product'
import { getTimeTypeHourString } from './TimeType'

const noon = (day: string) => new Date(`${day}T12:00`).getTime()
const holidays = (...days: string[]) =>
  new PublicHolidaysCollection(days.map((day, id) => ({ id, date: noon(day) }) as HolidayRecord))

beforeEach(() => {
  // One holiday on a Wednesday, and two with a working day between them.
  vl.holidayCollection = holidays('2024-05-01', '2024-05-22', '2024-05-24')
})
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['2024-05-15T19:30', 'Weekday (evening)'],
  ['2024-05-15T05:59', 'Weekday (night)'],
  ['2024-05-18T12:00', 'Saturday'],
  ['2024-05-19T03:00', 'Saturday (night)'],
  ['2024-05-20T03:00', 'Holiday (night)'],
  // Around a holiday.
  ['2024-05-01T10:00', 'Holiday'],
  ['2024-04-30T20:00', 'Weekday (evening)'],
  ['2024-05-02T03:00', 'Holiday (night)'],
  ['2024-05-02T09:00', 'Weekday'],
  ['2024-05-23T10:00', 'Weekday'],
])('at %s the rate "%s" applies', (time, name) => {
  const product = new Product({}, { setDefaults: true })
  expect(product.getPriceByDate(new Date(time))?.getName()).toBe(name)
})

test('the afternoon before a holiday can have its own rate, and a time without a rate has no price', () => {
  const product = new Product({
    prices: [{ id: 4, productId: 1, name: 'Eve', price: 30 }],
    timeTypes: [{ hour: '-04:00:00', isHoliday: true, priceId: 4 }] as VisitTypeRecord['timeTypes'],
  })
  expect(product.getPriceByDate(new Date('2024-04-30T20:00'))?.id).toBe(4)
  expect(product.getPriceByDate(new Date('2024-04-29T20:00'))).toBeUndefined()
})

test('cells refer to new prices by a client-side id until the back end has assigned ids', async () => {
  const product = new Product({ nameEN: 'Care' }, { setDefaults: true })
  product
    .getPrices()
    .find((price) => price.getName() === 'Weekday')!
    .set('price', 40)
  let sent!: VisitTypeRecord
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    sent = (JSON.parse(body as string) as { visitType: VisitTypeRecord }).visitType
    const ids = new Map(sent.prices.map(({ UIID }, index) => [UIID, index + 1]))
    const visitType = {
      ...sent,
      id: 7,
      prices: sent.prices.map(({ UIID, ...price }) => ({ ...price, id: ids.get(UIID) })),
      timeTypes: sent.timeTypes.map(({ priceUIID, ...cell }, index) => ({
        ...cell,
        id: index + 1,
        priceId: ids.get(priceUIID) ?? null,
      })),
    }
    return new Response(JSON.stringify({ visitType }))
  })

  await product.save()
  expect(sent.prices.filter(({ UIID }) => UIID)).toHaveLength(9)
  expect(sent.timeTypes).toHaveLength(216)
  expect(product.toJSON().prices.every(({ id, UIID }) => id && !UIID)).toBe(true)
  expect(product.getTimeTypes()).toHaveLength(216)
  expect(product.getPriceByDate(new Date('2024-05-15T12:00'))?.getPrice()).toBe(40)
})

test('prices are sorted by their first use in the week, followed by unused ones by name', () => {
  const prices = new Product({}, { setDefaults: true }).getPrices()
  const { timeTypes } = new Product({}, { setDefaults: true }).toJSON()
  const product = new Product({
    prices: ['z', 'b', 'a', 'c'].map((name, index) => ({ id: index + 1, productId: 1, name, price: 0 })),
    timeTypes: timeTypes.map((cell) => ({ ...cell, priceUIID: undefined, priceId: cell.isHoliday ? 4 : 1 })),
  })
  expect(prices).toHaveLength(9)
  expect(product.getPrices().map((price) => price.getName())).toEqual(['z', 'b', 'a', 'c'])
  product.getPrices().setTimeTypeCollection(product.getTimeTypes())
  expect(product.getPrices().map((price) => price.getName())).toEqual(['z', 'c', 'a', 'b'])
})

test.each([
  [0, 1, 'No rounding'],
  [15, 15, 'Round up to 15 minutes'],
  [10, 10, ''],
])('rounding method %s rounds to %s minutes and is called "%s"', (roundingMethod, minutes, label) => {
  const product = new Product({ roundingMethod })
  expect(product.getVisitTypeRoundingMethod()).toBe(minutes)
  expect(product.getRoundingMethodLocalized()).toBe(label)
})

test.each([
  ['2024-05-01T00:00', true, true],
  ['2024-05-02T05:00', false, true],
  ['2024-05-02T06:00', false, false],
  ['2024-04-30T23:59', false, false],
])('%s is on a holiday: %s, or in the night after one: %s', (time, isHoliday, isExtended) => {
  const date = new Date(time)
  expect(vl.holidayCollection!.isDatePublicHoliday(date)).toBe(isHoliday)
  expect(vl.holidayCollection!.isDateExtendedPublicHoliday(date)).toBe(isExtended)
})

test.each([
  [0, '00:00:00'],
  [13, '13:00:00'],
  [24, '24:00:00'],
  [-3, '-03:00:00'],
  [-12, '-12:00:00'],
])('the price table’s key for hour %i is %s', (hour, key) => {
  expect(getTimeTypeHourString(hour)).toBe(key)
})
