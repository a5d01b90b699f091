import { expect, test } from 'vitest'
import { getBounds, readMonth } from './month'

const today = new Date(2026, 4, 17, 12)
const december = getBounds(new Date(2026, 11, 24))

test('reads the month from the address, and works out what is missing', () => {
  expect(new Date(december.stop).getTime() + 1).toBe(new Date(2027, 0, 1).getTime())
  const read = ({ start, stop }: Partial<typeof december>) => {
    const month = readMonth({ timestampStart: start, timestampStop: stop }, today)
    return [month.currentDay.getMonth(), month.start, month.stop]
  }
  const may = getBounds(today)
  expect(read(december)).toEqual([11, december.start, december.stop])
  expect(read({ stop: december.stop })).toEqual([11, december.start, december.stop])
  expect(read({ start: december.start })).toEqual([4, may.start, may.stop])
  expect(read({ start: december.start, stop: 'soon' })).toEqual([4, may.start, may.stop])
})
