import { expect, it } from 'vitest'
import { Product } from '../../../model/settings/product/Product'
import { lines, paint, readGrid, withoutRate, type Place } from './priceGrid'

const product = () => new Product({ id: 5 })
const hoursOf = (name: string) => {
  const { day, hourAt } = lines.find((line) => line.name === name)!
  return Array.from({ length: 24 }, (_, column) => hourAt(column)).flatMap((hour): Place[] =>
    hour === null ? [] : [{ day, hour }],
  )
}

it('writes the hours so that a visit finds its rate by its time', () => {
  const record = product()
  // An empty table, such as that of an old product, gets the painted hours.
  let cells = paint([], hoursOf('weekday'), 7)
  cells = paint(cells, hoursOf('eve'), 8)
  cells = paint(cells, [{ day: 1, hour: 9 }], 9)
  record.set({
    timeTypes: cells,
    prices: [7, 8, 9].map((id) => ({ id, productId: 5, name: `${id}`, price: id })),
  })
  const monday = (hour: number) => record.getPriceByDate(new Date(2026, 5, 15, hour))?.id
  expect([monday(8), monday(9), monday(23)]).toEqual([7, 9, 7])
  expect(record.getTimeTypes().getPriceIdByDayAndHour(7, '-04:00:00')).toBe(8)
})

it('has each hour of the table in exactly one line', () => {
  const places = lines.flatMap(({ name, day }) => hoursOf(name).map((place) => ({ ...place, day })))
  expect(new Set(places.map(({ day, hour }) => `${day} ${hour}`)).size).toBe(216)
})

it('removes a deleted rate from all hours', () => {
  const cells = paint(paint([], hoursOf('holiday'), 'new'), [{ day: 7, hour: 3 }], 4)
  const rateAt = readGrid(withoutRate(cells, 'new'))
  expect([rateAt({ day: 7, hour: 2 }), rateAt({ day: 7, hour: 3 })]).toEqual([undefined, 4])
})
