import { expect, test } from 'vitest'
import { getHours, getLiveRange, getNight, getSensorAxis } from './sensorAxes'

const at = (...time: [number, number, number, number, number?]) => new Date(...time).getTime()
const values = (...times: number[]) => times.map((time, place) => ({ time, value: 60 + 10 * place }))

test('a night runs from noon to noon, even if the clocks change', () => {
  expect(getNight(new Date(2027, 4, 5))).toEqual([at(2027, 4, 4, 12), at(2027, 4, 5, 12)])
  expect(getNight(new Date(2027, 2, 28))).toEqual([at(2027, 2, 27, 12), at(2027, 2, 28, 12)])
})

test('the live graph shows at least an hour, and marks full hours', () => {
  expect(getLiveRange(values(at(2027, 4, 5, 9, 0), at(2027, 4, 5, 9, 20)))).toEqual([
    at(2027, 4, 5, 8, 20),
    at(2027, 4, 5, 9, 20),
  ])
  const long = [at(2027, 4, 5, 6), at(2027, 4, 5, 9)] as const
  expect(getLiveRange(values(...long))).toEqual(long)
  expect(getHours([at(2027, 4, 5, 6, 30), at(2027, 4, 5, 9)])).toEqual(
    [7, 8, 9].map((hour) => at(2027, 4, 5, hour)),
  )
})

test('the values never touch the edge of the graph', () => {
  expect(getSensorAxis(values(1, 2, 3))).toEqual([54, 88])
  expect(getSensorAxis([{ time: 1, value: 0 }])).toEqual(['auto', 'auto'])
})
